#pragma once
#include "engine/object/component.h"

// A unit's arm: a sleeve that stretches from its shoulder to wherever the hand is.
class UnitSleeve : public Component {
public:
    Ref<SceneObject> hand;
    float length = 1;  // as it is drawn, along x

    // After the hand has found its place.
    static constexpr int LateFrameOrder = 3;
    void OnLateFrame() override;
};
