#pragma once
#include <vector>

#include "ui/panel.h"

class ForgePassRewardUIItem;
class Label;

// Tells that the forge's bank is full, shows what it holds, and leads to the pass that pays it out.
class ForgePassRewardsAlertPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<Label> contentOneField, sliderTextField, contentThreeField;
    Ref<SceneObject> rewardPrefab, rewardsHolder;

    std::vector<Ref<ForgePassRewardUIItem>> rewardItems;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void SetData();
    void ForceClose();
    void RedirectToShopForgePassSection();
};
