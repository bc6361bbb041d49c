#pragma once
#include "ui/kit/picture_with_look.h"

namespace Tessaro {

struct IconLook {
    bool enableOutline = true;
    float outlineThickness = 4, outlineOffset = 0;  // which moves it inwards
    Color outlineColor{0, 0, 0, 1};
    bool enableDropShadow = true;
    Color dropShadowColor{0, 0, 0, 0.5f};
    Vec2 dropShadowOffset{0, -6};
    float dropShadowBlur = 0, dropShadowSpread = -1;
    bool enableGrayscale = false;
    float grayscalePower = 0;
};

// A picture with an outline and a shadow, which can lose its colours: a unit that is not yet
// owned. The picture shrinks so that the outline stays within the rectangle; the shadow may
// fall beyond it.
class Icon : public PictureWithLook<IconLook> {
public:
    // How much of its colours it loses, from 0 to 1.
    void SetGrey(float share);

protected:
    void Build(Mesh& mesh) override;
    void KeepRanges() override;

private:
    // How much the picture gives way to its outline.
    float Inset(Vec2 size) const;
    void PushProperties(Vec2 innerSize);
};

}  // namespace Tessaro
