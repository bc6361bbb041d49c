#include "engine/draw/texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <atomic>
#include <utility>

#include "engine/base/log.h"

namespace {

// All is free again when the graphics processor is started anew.
std::atomic<size_t>& TakenMemory() {
    static std::atomic<size_t> bytes = 0;
    static std::atomic<int> session = 0;
    if (session.exchange(Gpu::Session()) != Gpu::Session()) bytes = 0;
    return bytes;
}

}  // namespace

Texture::Texture(const Image& image, Edges edges) : Texture(image.width, image.height, Format::Bytes, edges) {
    Fill(image);
}

Texture::Texture(int width, int height, Format format, Edges edges) : width(width), height(height), format(format) {
    Make(1, edges);
}

void Texture::Make(int sizes, Edges edges) {
    Drop();
    session = Gpu::Session();
    if (!Gpu::IsThere()) return;
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    constexpr std::pair<GLenum, size_t> formats[] = {{GL_RGBA8, 4}, {GL_RGBA16F, 8}, {GL_R8, 1}, {GL_RGBA8, 4}};
    const auto [kind, pixelBytes] = formats[size_t(format)];
    if (format == Format::Screen && Gpu::IsSoftware())
        glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, width, height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
    else
        glTexStorage2D(GL_TEXTURE_2D, sizes, kind, width, height);
    for (int size = 0; size < sizes; ++size) bytes += size_t(width >> size) * size_t(height >> size) * pixelBytes;
    TakenMemory() += bytes;
    GLint wrap = edges == Edges::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    // To blend two sizes takes a processor twice as long, and hardly shows.
    const GLint betweenSizes = Gpu::IsSoftware() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, sizes > 1 ? betweenSizes : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

void Texture::Drop() {
    if (session == Gpu::Session()) TakenMemory() -= bytes;
    bytes = 0;
    if (handle && Gpu::IsThere() && session == Gpu::Session()) {
        if (frame) glDeleteFramebuffers(1, &frame);
        glDeleteTextures(1, &handle);
    }
    handle = frame = 0;
}

bool Texture::IsUsable() const { return !Gpu::IsThere() || IsMade(); }

size_t Texture::Memory() { return TakenMemory(); }

void Texture::Fill(int x, int y, int partWidth, int partHeight, const void* pixels) {
    Change();
    FillPart(0, x, y, partWidth, partHeight, pixels);
}

void Texture::FillPart(int size, int x, int y, int partWidth, int partHeight, const void* pixels) {
    if (!Gpu::IsThere()) return;
    glBindTexture(GL_TEXTURE_2D, handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, size, x, y, partWidth, partHeight, format == Format::OneByte ? GL_RED : GL_RGBA,
                    format == Format::HalfFloats ? GL_FLOAT : GL_UNSIGNED_BYTE, pixels);
}

void Texture::Change() {
    version.Change();
    tiles = PictureTiles();
}

void Texture::BeginDrawing() {
    Change();
    if (!Gpu::IsThere()) return;
    if (!frame) {
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Handle(), 0);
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
    Change();
    if (!Gpu::IsThere()) return;
    glBindTexture(GL_TEXTURE_2D, handle);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width, height);
}

const std::shared_ptr<Texture>& Texture::White() {
    static auto& white = *new std::shared_ptr<Texture>;
    if (!white || !white->IsUsable()) {
        // Not a single pixel: drivers make a case by itself of that.
        white = std::make_shared<Texture>(Image(3, 3, {255, 255, 255, 255}));
        white->isOpaque = true;
    }
    return white;
}
