/*
 * Turns a list of drops into one quad and the shader values that describe them. Shape writes the
 * drops into the renderer's own material, lets Dress convert the look from pixels to world units,
 * and then lays a quad around all that the goo can reach. Everything is in world coordinates, so
 * pieces that share one mass also share its texture and shade without a seam.
 */
#include "engine/draw/goo_renderer.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/math/numbers.h"

namespace {

const struct {
    ShaderProperty count{"_Count"}, stickiness{"_Stickiness"}, gradient{"_Gradient"}, fillTex{"_FillTex"},
        fillU{"_FillU"}, fillV{"_FillV"}, outline{"_Outline"}, outlineCol{"_OutlineCol"}, rimShadow{"_RimShadow"},
        rimShadowDir{"_RimShadowDir"}, rimShadowColor{"_RimShadowColor"}, fillShade{"_FillShade"},
        fillShadeDir{"_FillShadeDir"}, fillShadeColor{"_FillShadeColor"};
} id;

// The opacity replaces the colour's own alpha.
Vec4 WithOpacity(Color color, float opacity) { return {color.r, color.g, color.b, Clamp01(opacity)}; }

// What turns a place in the world into one in the texture: a row for each of its two axes.
std::array<Vec4, 2> FillMap(const GooLook& look, Rect whole) {
    if (look.fillMapMode == GooLook::FillMapMode::MeshUV) {
        // The third number of a row is added at the end. With tiling 1, no offset and a mass from
        // x = 2 to 6, grown.x is 0.25 and from.x is -0.5, so 2 becomes 0 and 6 becomes 1.
        const Vec2 grown = look.fillTexTiling / whole.Size(), from = look.fillTexOffset - whole.Min() * grown;
        return {Vec4{grown.x, 0, from.x, 0}, Vec4{0, grown.y, from.y, 0}};
    }
    // The lower bound keeps a tile size of zero from dividing by zero.
    const Vec2 tile{std::max(look.fillWorldTileSize.x, 1e-5f), std::max(look.fillWorldTileSize.y, 1e-5f)};
    const float angle = ToRadians(look.fillWorldRotationDeg), along = std::cos(angle), across = std::sin(angle);
    const Vec2 from = look.fillWorldOffset / tile;
    return {Vec4{along / tile.x, across / tile.x, from.x, 0}, Vec4{-across / tile.y, along / tile.y, from.y, 0}};
}

}  // namespace

Rect GooRenderer::AreaOf(const std::vector<Drop>& drops) {
    Rect area;
    for (size_t i = 0; i < drops.size(); ++i) {
        const Rect drop = Rect::Around(drops[i].place, Vec2::One() * (2 * drops[i].radius));
        // The first drop replaces the empty area; joining it instead would draw the world's origin
        // in.
        area = i == 0 ? drop : area.Joined(drop);
    }
    return area;
}

const Mesh& GooRenderer::Shape() {
    static const auto places = [] {
        std::vector<ShaderProperty> names;
        for (size_t i = 0; i < Most; ++i) names.emplace_back("_Drops[" + std::to_string(i) + "]");
        return names;
    }();
    mesh.Clear();
    if (drops.empty()) return mesh;
    if (!material) material = Material::Of("Goo");
    // This shortens the public list itself, so drops beyond the limit are gone afterwards, not
    // just hidden.
    drops.resize(std::min(drops.size(), Most));
    Material& goo = OwnMaterial();
    for (size_t i = 0; i < drops.size(); ++i)
        goo.SetVector(places[i], {drops[i].place.x, drops[i].place.y, drops[i].radius, 0});
    const Rect own = AreaOf(drops);
    Dress(goo, mass.width > 0 ? mass : own);
    // Where drops flow together, they reach beyond each of them.
    const float beyond = Stickiness() + look.outlinePx * scale / GooLook::PixelsPerUnit;
    // Twice, for both sides. At scale 1 with the usual look, beyond is 2.77 / 8 + 12 / 256, about
    // 0.39, so a single drop of radius 0.5 gets a quad about 1.79 wide.
    const Rect area = Rect::Around(own.Centre(), own.Size() + Vec2::One() * (2 * beyond));
    mesh.AddQuad(area, area, look.fillColor);
    return mesh;
}

// Two drops that touch grow as thick as in an exponential union of this sharpness.
float GooRenderer::Stickiness() const { return scale * 2.77f / std::max(look.smoothK, 1e-4f); }

void GooRenderer::Dress(Material& goo, Rect whole) const {
    // One pixel of the look in world units: at scale 1, a width of 24 becomes 24 / 256, about
    // 0.094.
    const float pixel = scale / GooLook::PixelsPerUnit;
    const auto widths = [&](float width, float feather) { return Vec4{width * pixel, feather * pixel, 0, 0}; };
    goo.SetFloat(id.count, float(drops.size()));
    goo.SetFloat(id.stickiness, Stickiness());
    goo.SetVector(id.gradient, {look.gradientInnerPx * pixel, look.gradientOuterPx * pixel, look.gradientGamma, 0});
    goo.SetTexture(id.fillTex, look.fillTexture);
    const auto [u, v] = FillMap(look, whole);
    goo.SetVector(id.fillU, u);
    goo.SetVector(id.fillV, v);
    goo.SetVector(id.outline, widths(look.outlinePx, look.outlineFeatherPx));
    goo.SetColor(id.outlineCol, look.outlineColor);

    const Vec2 facing = look.rimShadowDir.Normalized();
    goo.SetVector(id.rimShadow, widths(look.rimShadowInsidePx, look.rimShadowFeatherPx));
    goo.SetVector(id.rimShadowDir, {facing.x, facing.y, look.rimShadowFacingPower, 0});
    goo.SetVector(id.rimShadowColor, WithOpacity(look.rimShadowColor, look.rimShadowOpacity));

    const Vec2 along = look.fillShadeDirUV.Normalized(), half = whole.Size() / 2;
    // The lowest value that any corner of the mass has along the direction, where the shade
    // begins. For a centre of (0, 3), half sizes (2, 1) and direction (0, 1) it is 3 - 0 - 1 = 2,
    // the lower edge.
    const float from = Dot(whole.Centre(), along) - std::abs(along.x) * half.x - std::abs(along.y) * half.y;
    goo.SetVector(id.fillShade, widths(look.fillShadeHeightPx, look.fillShadeFeatherPx));
    goo.SetVector(id.fillShadeDir, {along.x, along.y, from, 0});
    goo.SetVector(id.fillShadeColor, WithOpacity(look.fillShadeColor, look.fillShadeOpacity));
}
