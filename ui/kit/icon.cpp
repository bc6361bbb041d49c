#include "ui/kit/icon.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

void Icon::KeepRanges() {
    look.outlineThickness = std::clamp(look.outlineThickness, 0.f, 20.f);
    look.outlineOffset = std::clamp(look.outlineOffset, 0.f, 20.f);
    look.dropShadowBlur = std::clamp(look.dropShadowBlur, 0.f, 50.f);
    look.dropShadowSpread = std::clamp(look.dropShadowSpread, -20.f, 20.f);
    look.grayscalePower = std::clamp(look.grayscalePower, 0.f, 1.f);
}

void Icon::SetGrey(float share) {
    Change([=](IconLook& wish) {
        wish.enableGrayscale = share > 0;
        wish.grayscalePower = share;
    });
}

float Icon::Inset(Vec2 size) const {
    float wanted = look.enableOutline ? std::max(look.outlineThickness - look.outlineOffset, 0.f) : 0;
    return std::min(wanted, std::min(size.x, size.y) / 2);
}

void Icon::PushProperties(Vec2 innerSize) {
    material->SetVector("_RectSize", {innerSize.x, innerSize.y, 0, 0});
    material->SetFloat("_OutlineEnabled", look.enableOutline);
    material->SetFloat("_OutlineThickness", look.outlineThickness);
    material->SetFloat("_OutlineOffset", look.outlineOffset);
    material->SetKeyword("OFFSET_OUTLINE", look.enableOutline && look.outlineOffset > 0);
    material->SetColor("_OutlineColor", look.outlineColor);
    material->SetFloat("_DropShadowEnabled", look.enableDropShadow);
    material->SetColor("_DropShadowColor", look.dropShadowColor);
    material->SetVector("_DropShadowOffset", {look.dropShadowOffset.x, look.dropShadowOffset.y, 0, 0});
    material->SetFloat("_DropShadowBlur", look.dropShadowBlur);
    material->SetFloat("_DropShadowSpread", look.dropShadowSpread);
    material->SetFloat("_GrayscaleEnabled", look.enableGrayscale);
    material->SetFloat("_GrayscalePower", look.grayscalePower);
}

void Icon::Build(Mesh& mesh) {
    ImageView::Build(mesh);
    if (mesh.vertices.empty()) return;
    if (!material) material = Material::Of("UI/Icon");

    Vec2 low = mesh.vertices[0].position.XY(), high = low;
    Vec2 uvLow{mesh.vertices[0].uv[0].x, mesh.vertices[0].uv[0].y}, uvHigh = uvLow;
    for (const Vertex& v : mesh.vertices) {
        low = {std::min(low.x, v.position.x), std::min(low.y, v.position.y)};
        high = {std::max(high.x, v.position.x), std::max(high.y, v.position.y)};
        uvLow = {std::min(uvLow.x, v.uv[0].x), std::min(uvLow.y, v.uv[0].y)};
        uvHigh = {std::max(uvHigh.x, v.uv[0].x), std::max(uvHigh.y, v.uv[0].y)};
    }
    Vec2 size{std::max(high.x - low.x, 0.001f), std::max(high.y - low.y, 0.001f)};
    float inset = Inset(size);
    Vec2 inner{std::max(size.x - 2 * inset, 0.001f), std::max(size.y - 2 * inset, 0.001f)};
    if (GetAspect() != Aspect::Stretch) inner = size * std::min(inner.x / size.x, inner.y / size.y);
    Vec2 innerLow = (low + high) / 2 - inner / 2;
    if (material) PushProperties(inner);

    float shadow = look.enableDropShadow
                       ? look.dropShadowBlur + std::abs(look.dropShadowSpread) +
                             std::max(std::abs(look.dropShadowOffset.x), std::abs(look.dropShadowOffset.y))
                       : 0;
    // Upwards is towards the first row of an atlas, so v may run backwards.
    bool isFlipped = std::any_of(mesh.vertices.begin(), mesh.vertices.end(), [&](const Vertex& v) {
        return v.position.y == low.y && v.uv[0].y == uvHigh.y && uvHigh.y > uvLow.y;
    });
    if (isFlipped) std::swap(uvLow.y, uvHigh.y);
    for (Vertex& v : mesh.vertices) {
        Vec2 at = v.position.XY(), share = (at - low) / size;
        at += Vec2{share.x < 0.5f ? -shadow : shadow, share.y < 0.5f ? -shadow : shadow};
        v.position = Vec3(at, v.position.z);
        Vec2 uv = uvLow + (uvHigh - uvLow) * ((at - innerLow) / inner);
        v.uv[0] = {uv.x, uv.y, v.uv[0].z, v.uv[0].w};
        v.uv[1] = {uvLow.x, uvLow.y, uvHigh.x, uvHigh.y};
    }
}

}  // namespace Tessaro
