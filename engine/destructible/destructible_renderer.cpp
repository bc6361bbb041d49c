#include "engine/destructible/destructible_renderer.h"

DestructibleRenderer::DestructibleRenderer(const DestructibleRenderer& original)
    : Renderer(original), color(original.color), soot(original.soot), shown(original.shown), colors(original.colors) {
    ClearOverrides();  // they show the original's mask
}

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
}

const Mesh& DestructibleRenderer::Shape() {
    mesh.Clear();
    Ref<DestructibleSprite> sprite = Get<DestructibleSprite>();
    if (sprite && mask) mesh.AddQuad(sprite->Frame(), {0, 1, 1, -1}, color);
    return mesh;
}
