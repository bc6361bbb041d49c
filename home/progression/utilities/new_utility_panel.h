#pragma once
#include <memory>

#include "home/retention/forge/forge_rewards_manager.h"
#include "ui/panel.h"

class Label;
class SimpleMenuUtilityItem;
struct Sprite;

// Presents the helper items and wheels that the forge has just brought, one by one. The first of all
// opens the way to them in the menu.
class NewUtilityPanel : public UIPanel::Panel {
public:
    using LevelUpCache = ForgeRewardsManager::LevelUpCache;

    // Set by the scene.
    Ref<SceneObject> holder;  // shows one of them
    Ref<Label> titleField, utilityNameField;
    Ref<SimpleMenuUtilityItem> helperRewardItem, wheelRewardItem;
    Ref<SceneObject> tapToContinue;

    void SetDataAndDisplay(std::shared_ptr<LevelUpCache> levelUpCache);
    void ToggleContinue(bool on) { shouldContinue = on; }
    void Continue() { ToggleContinue(true); }
    void ForceClose();

private:
    Routine Reveal(std::shared_ptr<LevelUpCache> rewards);
    Routine Show(Ref<SimpleMenuUtilityItem> item, std::shared_ptr<const Sprite> picture, std::string name);

    bool shouldContinue = false;
};
