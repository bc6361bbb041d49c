#pragma once
#include "core/mono_singleton.h"

class PopUp;
class UiParticles;

// Makes up to players of older versions for what changed, once. Those versions kept their save among the small values
// of the device, where it still lies.
class RewardOldUsersController : public MonoSingleton<RewardOldUsersController> {
public:
    static constexpr const char* OldSaveKey = "SaveFile";

    // Set by the scene.
    Ref<PopUp> OldUsersRewardPopUp;
    Ref<UiParticles> gemsParticleImage;

    bool hasClaimed = false;

    // Opens the window for whom the present is waiting.
    bool OfferPresent();
    void Reward1000Gems();

protected:
    void OnInitialized() override {}

private:
    bool IsClaimed() const;
};
