#pragma once
#include "engine/math/rect.h"

// As long as this lives, nothing is drawn beyond an area of the picture, in pixels.
class Clip {
public:
    explicit Clip(Rect area);
    ~Clip();
    Clip(const Clip&) = delete;
};
