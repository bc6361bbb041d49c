#pragma once
#include "ui/kit/background_look.h"
#include "ui/kit/picture_with_look.h"

namespace Tessaro {

struct FillLook {
    Color fillColor{0.95f, 0.95f, 0.95f, 1};
    bool enableGradient = false;
    GradientDir gradientDir = GradientDir::Vertical;
    float gradientPos = 0, gradientScale = 1;
    float gradientAngle = 0;  // turns the direction
    Color gradientFrom{0.8f, 0.8f, 0.8f, 1}, gradientTo{1, 1, 1, 1};
    Vec2 patternTiling{1, 1}, patternOffset;
    float patternRotation = 0;
    Color patternColor;
    bool enableScrollX = false, enableScrollY = false, splitScrollSpeed = false;
    float scrollSpeed = 0.1f;
    Vec2 scrollSpeedXY{0.1f, 0.1f};
    bool enableSpin = false;
    float spinSpeed = 45;
    bool perAxisTiling = false;
};

// A colour or two that flow into each other, with a pattern over them that may drift: what
// fills a whole screen behind its panels. The widget's picture is the pattern.
class Fill : public PictureWithLook<FillLook> {
protected:
    void Build(Mesh& mesh) override;
    void KeepRanges() override;

private:
    void PushProperties(Vec2 size);
};

}  // namespace Tessaro
