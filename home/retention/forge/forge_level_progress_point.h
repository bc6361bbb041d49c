#pragma once
#include "home/retention/forge/forge_rewards.h"
#include "home/retention/forge/i_progress_point.h"

class Label;

// A point that completes a level, with what the level gives.
class ForgeLevelProgressPoint : public IProgressPoint {
public:
    // Set by the scene.
    Ref<SceneObject> levelReachedGO, collectedGO;
    Ref<SceneObject> rewardsRect;  // nothing is given for level 0
    Ref<Label> levelLabel, rewardAmountField;
    Ref<ImageView> rewardPicture;
    Ref<UiParticles> coinPI, woodPI;

    ForgeRewardType cachedRewardType = ForgeRewardType::None;

    void SetLevelNumber(int level);
    void SetReached(int index, int accumulatedExp) override;
    void CheckPoint() override;
};
