#pragma once
#include "engine/ui/ui_particles.h"

// On the menu's way to the weekly leaderboard: what a week has earned flies out of it, first the
// coins, then the wood.
class WeeklyLeaderboardButtonHandler : public Component {
public:
    Ref<UiParticles> coinsPI, woodPI;  // set by the scene

    // Until the last piece has landed.
    Routine PlayRewardParticles();
    void OpenLeaderboard();
};
