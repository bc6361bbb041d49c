#include "ui/kit/fill.h"

#include <algorithm>
#include <cmath>

#include "engine/math/angle.h"

namespace Tessaro {

void Fill::KeepRanges() {
    look.gradientPos = std::clamp(look.gradientPos, -1.f, 1.f);
    look.gradientScale = std::max(look.gradientScale, 0.02f);
    look.patternRotation = std::clamp(look.patternRotation, -360.f, 360.f);
}

void Fill::PushProperties(Vec2 size) {
    float angle = ToRadians(look.gradientAngle + (look.gradientDir == GradientDir::Horizontal ? 0 : 90));
    Vec2 speed = look.splitScrollSpeed ? look.scrollSpeedXY : Vec2{look.scrollSpeed, look.scrollSpeed};
    Vec2 tiling = look.patternTiling;
    material->SetVector("_RectSize", {size.x, size.y, 0, 0});
    material->SetColor("_FillColor", look.fillColor);
    material->SetFloat("_UseGradient", look.enableGradient);
    material->SetVector("_GradientParams", {std::cos(angle), std::sin(angle), look.gradientPos, look.gradientScale});
    material->SetColor("_GradientFrom", look.gradientFrom);
    material->SetColor("_GradientTo", look.gradientTo);
    material->SetFloat("_PatternRot", ToRadians(look.patternRotation));
    material->SetColor("_PatternColor", look.patternColor);
    material->SetVector(
        "_PatternST", {tiling.x, look.perAxisTiling ? tiling.y : tiling.x, look.patternOffset.x, look.patternOffset.y});
    material->SetVector("_PatternScrollSpeed",
                        {look.enableScrollX ? speed.x : 0, look.enableScrollY ? speed.y : 0, 0, 0});
    material->SetFloat("_PatternSpinSpeed", look.enableSpin ? look.spinSpeed : 0);
    material->isStill = !look.enableScrollX && !look.enableScrollY && !look.enableSpin;

    auto pattern = GetSprite();
    material->SetFloat("_UsePattern", pattern != nullptr);
    if (!pattern) return;
    Rect area = pattern->uv;
    material->SetVector("_PatternArea", {area.x, area.y, area.width, area.height});
    material->SetVector("_PatternPixels", {pattern->pixels.x, pattern->pixels.y, 0, 0});
}

void Fill::Build(Mesh& mesh) {
    if (!material) material = Material::Of("UI/Fill");
    Rect area = Area();
    if (material) PushProperties(area.Size());
    mesh.AddQuad(area, {0, 0, 1, 1}, ShownColor());
}

}  // namespace Tessaro
