#pragma once
#include "engine/physics/collider.h"

// Stays round when its object is stretched: the longer side counts.
class CircleCollider : public Collider {
public:
    CircleCollider() { SetCircle({0, 0}, 0.5f); }

    void SetCircle(Vec2 newOffset, float newRadius) {
        offset = newOffset;
        radius = newRadius;
        SetPart(0, {Convex::Circle(offset, radius)});
    }
    Vec2 Offset() const { return offset; }
    float Radius() const { return radius; }

private:
    Vec2 offset;
    float radius = 0;
};
