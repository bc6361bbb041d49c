#pragma once
#include <string>

#include "engine/object/component.h"

// Offers a reward for watching a video. As long as there are no videos, the button hides.
class RVButton : public Component {
public:
    // Set by the scene.
    std::string id;
    bool isAlwaysAvailable = false;
    Wiring<> onRVSuccessWatch, onRVFailedWatch;

    bool DailyLimitReached() const { return false; }
    bool IsDailyRewardAvailable() const { return false; }
    void RefreshNoRVState() {}
};

// The one that multiplies the reward of a battle.
class RVButtonEndScreen : public RVButton {
public:
    int chestInd = 0;
    void SetShouldDecrease() {}
};
