#pragma once
#include "engine/destructible/destructible_sprite.h"
#include "engine/draw/renderer.h"

// Shows the DestructibleSprite on the same object. Pieces of one thing share its picture on
// the graphics processor; each has only a small mask of its own.
class DestructibleRenderer : public Renderer {
public:
    Color color;
    float soot = 0.75f;  // how dark the rims of holes are

    DestructibleRenderer() = default;
    DestructibleRenderer(const DestructibleRenderer& original);

    static constexpr int LateFrameOrder = 50;
    void OnLateFrame() override;

    // Also for what lies on it and is to be shot away with it.
    std::shared_ptr<Texture> Picture() const override { return colors; }

protected:
    const Mesh& Shape() override;

private:
    void MakeMask(const AlphaMask& pixels);
    void UpdateMask(const AlphaMask& mask, PixelRect area);
    Rect ShareLeft(const AlphaMask& mask) const;

    DestructibleSprite::Picture shown;
    std::shared_ptr<Texture> colors, mask;
    Rect left;  // the part of the picture outside of which nothing is left, from 0 to 1
    Mesh mesh;
};
