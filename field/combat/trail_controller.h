#pragma once
#include "engine/object/component.h"

// Lets the smoke of a projectile that is gone die out.
class TrailController : public Component {
public:
    void TriggerDestroy() { DestroyAfter(Object(), 1); }
};
