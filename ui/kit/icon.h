#pragma once
#include "engine/ui/image_view.h"

namespace Tessaro {

struct IconLook {
    bool enableOutline = true;
    float outlineThickness = 4, outlineOffset = 0;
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
class Icon : public ImageView {
public:
    Icon() = default;
    // A copy gets a material of its own.
    Icon(const Icon& original) : ImageView(original), look(original.look) { material = nullptr; }

    const IconLook& Look() const { return look; }
    void Change(auto edit) {
        edit(look);
        KeepRanges();
        ShapeChanged();
    }

protected:
    void Build(Mesh& mesh) override;

private:
    void KeepRanges();
    // How much the picture gives way to its outline.
    float Inset(Vec2 size) const;
    void PushProperties(Vec2 innerSize);

    IconLook look;
};

}  // namespace Tessaro
