#pragma once
#include <memory>

#include "engine/draw/image.h"
#include "engine/object/component.h"

// The key H repairs a castle under the pointer.
class HealCastleController : public Component {
public:
    std::shared_ptr<const Image> desShape;
    float distance = 3;  // across the patch

    void OnFrame() override;
};
