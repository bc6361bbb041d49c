/*
 * Keeps a box as the single part 0 of its collider, a unit square until SetBox replaces it.
 */
#pragma once
#include "engine/physics/collider.h"

class BoxCollider : public Collider {
public:
    BoxCollider() { SetBox({0, 0}, {1, 1}); }

    void SetBox(Vec2 newOffset, Vec2 newSize) {
        offset = newOffset;
        size = newSize;
        SetPart(0, {Convex::Box(offset, size)});
    }
    Vec2 Offset() const { return offset; }
    Vec2 Size() const { return size; }

private:
    Vec2 offset, size;
};
