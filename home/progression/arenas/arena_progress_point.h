#pragma once
#include "engine/object/scene_object.h"

class ImageView;
class Label;
class UiParticles;
struct ArenaReward;

// One stretch of the way through an arena, with the reward at its end.
class ArenaProgressPoint : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> visualLineGO, rewardGO, checkGO;
    Ref<ImageView> rewardImage;
    Ref<Label> rewardAmountField;
    Ref<UiParticles> gemPI, woodPI;

    void SetData(const ArenaReward& reward);
    const ArenaReward* GetArenaReward() const { return cachedArenaReward; }
    void ToggleReward(bool on);
    void ToggleVisualLine(bool on) { visualLineGO->SetActive(on); }
    void TriggerClaimAnimation();
    void ShowRewardAnimation();

private:
    void FlyReward();

    const ArenaReward* cachedArenaReward = nullptr;
};
