#pragma once
#include "engine/ui/image_view.h"
#include "ui/kit/background_look.h"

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
class Fill : public ImageView {
public:
    Fill() = default;
    // A copy gets a material of its own.
    Fill(const Fill& original) : ImageView(original), look(original.look) { material = nullptr; }

    const FillLook& Look() const { return look; }
    void Change(auto edit) {
        edit(look);
        KeepRanges();
        ShapeChanged();
    }

protected:
    void Build(Mesh& mesh) override;

private:
    void KeepRanges();
    void PushProperties(Vec2 size);

    FillLook look;
};

}  // namespace Tessaro
