#include "engine/draw/texture.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/draw/gpu.h"

Texture::Texture(const Image& image, Edges edges) : Texture(image.width, image.height, Format::Bytes, edges) {
    Fill(image);
}

Texture::Texture(int width, int height, Format format, Edges edges)
    : width(width), height(height), format(format), session(Gpu::Session()) {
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
    if (!handle || !Gpu::IsThere() || session != Gpu::Session()) return;
    if (frame) glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &handle);
}

void Texture::Fill(int x, int y, int partWidth, int partHeight, const void* pixels) {
    if (!Gpu::IsThere()) return;
    glBindTexture(GL_TEXTURE_2D, handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, partWidth, partHeight, format == Format::OneByte ? GL_RED : GL_RGBA,
                    format == Format::HalfFloats ? GL_FLOAT : GL_UNSIGNED_BYTE, pixels);
}

void Texture::AddSmallerSizes(const Image& image) {
    if (!Gpu::IsThere()) return;
    constexpr int most = 2;
    glBindTexture(GL_TEXTURE_2D, handle);
    Image smaller = image;
    for (int level = 1; level <= most; ++level) {
        smaller = smaller.Halved();
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, smaller.width, smaller.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     smaller.pixels.data());
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, most);
    // To blend two sizes takes a processor twice as long, and hardly shows.
    const GLint filter = Gpu::IsSoftware() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
}

void Texture::BeginDrawing() {
    if (!Gpu::IsThere()) return;
    if (!frame) {
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
            Log::Error("This machine can't draw into such a texture");
    }
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, width, height);
}

Image Texture::Capture() {
    Image image(width, height);
    if (!Gpu::IsThere()) return image;
    BeginDrawing();
    if (format == Format::HalfFloats) {
        std::vector<Color> values(image.pixels.size());
        glReadPixels(0, 0, width, height, GL_RGBA, GL_FLOAT, values.data());
        std::copy(values.begin(), values.end(), image.pixels.begin());
    } else {
        glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    }
    EndDrawing();
    return image;
}

void Texture::EndDrawing() {
    if (!Gpu::IsThere()) return;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, int(Gpu::Size().x), int(Gpu::Size().y));
}

void Texture::TakeScreen() {
    if (!Gpu::IsThere()) return;
    glBindTexture(GL_TEXTURE_2D, handle);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width, height);
}

const std::shared_ptr<Texture>& Texture::White() {
    static auto& white = *new std::shared_ptr<Texture>;
    if (!white || !white->IsUsable()) {
        white = std::make_shared<Texture>(Image(1, 1, {255, 255, 255, 255}));
        white->isOpaque = true;
    }
    return white;
}
