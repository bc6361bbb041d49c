#pragma once
#include "home/result/moving_arrow_multiplier.h"
#include "home/store/offers/rv_button.h"

// The one that multiplies the reward of a battle, as much as the arrow says. Only the best
// result uses up one of the day's videos.
class RVButtonEndScreen : public RVButton {
public:
    Ref<MovingArrowMultiplier> movingArrowMultiplier;  // set by the scene

    void SetShouldDecrease() {
        const float multiplier = movingArrowMultiplier->multiplier;
        shouldIncreaseCount = multiplier == 0 || multiplier == MovingArrowMultiplier::Best;
    }
    void SetDataRVCount() override {
        if (shouldIncreaseCount) RVButton::SetDataRVCount();
    }
};
