#pragma once
#include "engine/ui/image_view.h"

namespace Tessaro {

// A picture that a shader of its own draws, after a look that may change while the game runs:
// `fill->Change([](FillLook& look) { look.fillColor = Color::White(); })`.
template <class TheLook>
class PictureWithLook : public ImageView {
public:
    PictureWithLook() = default;
    // A copy gets a material of its own.
    PictureWithLook(const PictureWithLook& original) : ImageView(original), look(original.look) { material = nullptr; }

    const TheLook& Look() const { return look; }
    void Change(auto edit) {
        edit(look);
        KeepRanges();
        ShapeChanged();
    }

protected:
    virtual void KeepRanges() = 0;

    TheLook look;
};

}  // namespace Tessaro
