#pragma once
#include <vector>

#include "engine/destructible/alpha_mask.h"
#include "engine/destructible/pixel_rect.h"
#include "engine/math/vector.h"

// A shape pressed into a mask: a blast cuts its outline out, a repair puts back what was
// there before.
//
// It lies as a parallelogram, so that it can also be pressed into things that are turned,
// stretched or mirrored. Its place is measured in pixels of the mask.
struct Stamp {
    enum class Mode { Cut, Heal };

    const Image* shape = nullptr;  // its opacity counts
    Vec2 centre;
    Vec2 right, up;  // the whole lower and the whole left side
    float strength = 1;
    Mode mode = Mode::Cut;

    // An upright or turned rectangle.
    static Stamp At(const Image& shape, Vec2 centre, Vec2 size, float angle = 0, Mode mode = Mode::Cut);

    // Gives the rectangle of all pixels that changed. A heal never goes beyond `whole`.
    // `turned`, if wanted, takes the indices of the pixels that became solid or ceased to be.
    PixelRect Press(AlphaMask& mask, const AlphaMask& whole, std::vector<int>* turned = nullptr) const;
};
