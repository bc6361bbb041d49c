#pragma once
#include <vector>

#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "ui/panel.h"

class EndOfWeekRewardUIItem;
class Label;

// Tells how the last week has ended, and what each milestone that the player reached earns.
class EndOfWeekRewardPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<Label> titleField, finalRankField;
    Ref<SceneObject> rewardPrefab;
    Ref<UiRect> rewardsRect;
    Ref<CanvasGroup> tapToClaimCG;
    Ref<Button> claimBtn;

    bool isInited = false;
    std::vector<Ref<EndOfWeekRewardUIItem>> rewardItems;

    void OnDemandInit();
    void PrepareRewards();
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void PlayRewardRevealSequence(int achievedRank);
    // The claim button: back to the menu, where the rewards fly.
    void ForceClose();

private:
    Tween reveal;
};
