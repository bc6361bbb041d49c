#include "engine/destructible/destructible_renderer.h"

#include <algorithm>

DestructibleRenderer::DestructibleRenderer(const DestructibleRenderer& original)
    : Renderer(original), color(original.color), soot(original.soot), shown(original.shown), colors(original.colors) {}

// All cuts of a frame reach the graphics processor at once.
void DestructibleRenderer::OnLateFrame() {
    Ref<DestructibleSprite> sprite = Get<DestructibleSprite>();
    if (!sprite || !sprite->Colors()) return;
    if (shown != sprite->Colors()) {
        shown = sprite->Colors();
        colors = std::make_shared<Texture>(*shown);
    }
    const AlphaMask& pixels = sprite->Mask();
    if (!mask || mask->Width() != pixels.Width() || mask->Height() != pixels.Height()) MakeMask(pixels);
    UpdateMask(pixels, sprite->TakeUndrawn());

    // A mask with an odd side reaches a little beyond the picture.
    float sharpness = float(pixels.Sharpness());
    Vec2 fit = colors->Size() / (mask->Size() * sharpness);
    Overrides().SetTexture("_Mask", mask);
    Overrides().SetVector("_MaskFit", {fit.x, fit.y, sharpness, soot});
}

void DestructibleRenderer::MakeMask(const AlphaMask& pixels) {
    static std::weak_ptr<Material> usual;
    if (!material) material = usual.lock();
    if (!material) usual = material = Material::Of("Destructible");
    mask = std::make_shared<Texture>(pixels.Width(), pixels.Height(), Texture::Format::OneByte);
    UpdateMask(pixels, {0, 0, pixels.Width(), pixels.Height()});
}

void DestructibleRenderer::UpdateMask(const AlphaMask& pixels, PixelRect area) {
    if (area.IsEmpty()) return;
    std::vector<uint8_t> part;
    part.reserve(size_t(area.Width()) * size_t(area.Height()));
    for (int y = area.bottom; y < area.top; ++y) {
        auto row = pixels.Pixels().begin() + pixels.IndexOf(area.left, y);
        part.insert(part.end(), row, row + area.Width());
    }
    mask->Fill(area.left, area.bottom, area.Width(), area.Height(), part.data());
    left = ShareLeft(pixels);
}

Rect DestructibleRenderer::ShareLeft(const AlphaMask& pixels) const {
    PixelRect seen;
    for (int y = 0; y < pixels.Height(); ++y)
        for (int x = 0; x < pixels.Width(); ++x)
            if (pixels.At(x, y)) seen.Include(x, y);
    if (seen.IsEmpty()) return {};
    seen = seen.Grown(1);  // pixels blend into their neighbours
    Vec2 pixel = Vec2(1, 1) * float(pixels.Sharpness()) / colors->Size();
    Vec2 from = Vec2(float(seen.left), float(seen.bottom)) * pixel,
         to = Vec2(float(seen.right), float(seen.top)) * pixel;
    from = {std::max(from.x, 0.f), std::max(from.y, 0.f)};
    to = {std::min(to.x, 1.f), std::min(to.y, 1.f)};
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

const Mesh& DestructibleRenderer::Shape() {
    mesh.Clear();
    Ref<DestructibleSprite> sprite = Get<DestructibleSprite>();
    if (!sprite || !mask || left.width <= 0) return mesh;
    // Of a shard, the rest of the picture would cost as much as a whole castle.
    Rect frame = sprite->Frame();
    Vec2 corner = frame.Min() + frame.Size() * left.Min(), size = frame.Size() * left.Size();
    mesh.AddQuad({corner.x, corner.y, size.x, size.y}, {left.x, 1 - left.y, left.width, -left.height}, color);
    return mesh;
}
