#pragma once
#include "engine/draw/renderer.h"

// How goo is filled, rimmed and shaded. Widths are in pixels, as if it were painted with 256 to a unit.
struct GooLook {
    static constexpr float PixelsPerUnit = 256;

    Color fillColor = Color::Hex(0x7EE04A);
    // From the rim on, goo grows thicker and takes on its full colour.
    float gradientInnerPx = 24, gradientOuterPx = 64, gradientGamma = 1;

    // What swims in it: tinted, over the whole mass or in tiles that stay where they are in the world.
    enum class FillMapMode { MeshUV = 0, WorldXY = 1 };
    std::shared_ptr<Texture> fillTexture;
    FillMapMode fillMapMode = FillMapMode::WorldXY;
    Vec2 fillTexTiling{1, 1}, fillTexOffset;
    Vec2 fillWorldTileSize{1, 1}, fillWorldOffset;
    float fillWorldRotationDeg = 0;

    Color outlineColor = Color::Hex(0x2B2140);
    float outlinePx = 12, outlineFeatherPx = 2;

    // Inside the rim, where it faces this way.
    Color rimShadowColor = Color::Hex(0x1E6A3C);
    float rimShadowOpacity = 0.7f, rimShadowInsidePx = 24, rimShadowFeatherPx = 12;
    Vec2 rimShadowDir{0, -1};
    float rimShadowFacingPower = 2;

    // Across the mass, from the end where this direction begins.
    Color fillShadeColor = Color::Hex(0x1E6A3C);
    float fillShadeOpacity = 0.4f, fillShadeHeightPx = 96, fillShadeFeatherPx = 64;
    Vec2 fillShadeDirUV{0, 1};

    float smoothK = 8;  // the more, the nearer two drops must come to flow together
};

// Goo: drops that flow together where they come near each other, with one rim around all.
class GooRenderer : public Renderer {
public:
    struct Drop {
        Vec2 place;  // in the world
        float radius = 0.5f;
    };
    // As many as the shader takes; those behind them are not drawn.
    static constexpr size_t Most = 48;
    std::vector<Drop> drops;
    GooLook look;
    float scale = 1;  // of all widths
    Rect mass;        // all of which this is a part; nothing: just its own drops

    // Around all of them.
    static Rect AreaOf(const std::vector<Drop>& drops);

protected:
    const Mesh& Shape() override;
    const Transform::Placement* ShapePlace() const override { return nullptr; }

private:
    float Stickiness() const;  // from how far apart two drops reach for each other
    void Dress(Material& goo, Rect whole) const;

    Mesh mesh;
};
