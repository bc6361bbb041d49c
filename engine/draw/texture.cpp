#include "engine/draw/texture.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/draw/gpu.h"

Texture::Texture(const Image& image, Edges edges) : Texture(image.width, image.height, Format::Bytes, edges) { Fill(image); }

Texture::Texture(int width, int height, Format format, Edges edges) : width(width), height(height), format(format), session(Gpu::Session()) {
    if (!Gpu::IsThere()) return;
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    switch (format) {
        case Format::Bytes:
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
            break;
        case Format::HalfFloats:
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA16F, width, height, 0, GL_RGBA, GL_HALF_FLOAT, nullptr);
            break;
        case Format::OneByte:
            glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, nullptr);
            break;
    }
    GLint wrap = edges == Edges::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

bool Texture::IsUsable() const { return !Gpu::IsThere() || (handle && session == Gpu::Session()); }

Texture::~Texture() {
    if (!Gpu::IsThere() || session != Gpu::Session()) return;
    if (frame) glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &handle);
}

void Texture::Fill(int x, int y, int partWidth, int partHeight, const void* pixels) {
    if (!Gpu::IsThere()) return;
    glBindTexture(GL_TEXTURE_2D, handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, partWidth, partHeight, format == Format::OneByte ? GL_RED : GL_RGBA,
                    GL_UNSIGNED_BYTE, pixels);
}

void Texture::BeginDrawing() {
    if (!Gpu::IsThere()) return;
    if (!frame) {
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, width, height);
}

Image Texture::Capture() {
    Image upwards(width, height), image = upwards;
    if (!Gpu::IsThere()) return image;
    BeginDrawing();
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upwards.pixels.data());
    EndDrawing();
    for (int y = 0; y < height; ++y)
        std::copy_n(&upwards.pixels[size_t(height - 1 - y) * size_t(width)], width, &image.pixels[size_t(y) * size_t(width)]);
    return image;
}

void Texture::EndDrawing() {
    if (!Gpu::IsThere()) return;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, int(Gpu::Size().x), int(Gpu::Size().y));
}

std::shared_ptr<Texture> Texture::White() {
    static std::weak_ptr<Texture> shared;
    auto white = shared.lock();
    if (!white || !white->IsUsable()) shared = white = std::make_shared<Texture>(Image(1, 1, {255, 255, 255, 255}));
    return white;
}
