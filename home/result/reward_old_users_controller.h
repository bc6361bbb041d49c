#pragma once
#include "core/mono_singleton.h"

class PopUp;
class UiParticles;

// Makes up to players of older versions for what changed, once.
class RewardOldUsersController : public MonoSingleton<RewardOldUsersController> {
public:
    // Set by the scene.
    Ref<PopUp> OldUsersRewardPopUp;
    Ref<UiParticles> gemsParticleImage;

    bool hasClaimed = false;

    void Reward1000Gems();

protected:
    void OnInitialized() override {}
};
