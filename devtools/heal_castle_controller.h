#pragma once
#include <memory>

#include "engine/draw/image.h"
#include "engine/object/component.h"

// Repairs a castle, a patch at a time.
class HealCastleController : public Component {
public:
    std::shared_ptr<const Image> desShape;
    float distance = 3;  // across the patch

    void Heal(Vec2 at);
};
