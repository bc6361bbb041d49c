#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/math/rect.h"

// Bakes many sprites into one picture, in the same way on every machine: a castle's health
// is counted from the result, so it may not depend on a graphics card.
class Composer {
public:
    struct Sprite {
        const Image* picture = nullptr;
        Vec2 centre;
        Vec2 right, up;  // its whole lower and left side in the world; mirrored sprites too
        Color tint;
        int order = 0;  // higher ones lie in front; equal ones in the order they were added

        static Sprite At(const Image& picture, Vec2 centre, Vec2 size, float angle = 0);
    };

    void Add(const Sprite& sprite) { sprites.push_back(sprite); }
    // The upright rectangle around all sprites.
    Rect Bounds() const;
    // What lies within the view, filling the picture.
    Image Bake(Rect view, int width, int height) const;

private:
    std::vector<Sprite> sprites;
};
