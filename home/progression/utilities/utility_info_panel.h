#pragma once
#include <string>

#include "player/purse/placement_type.h"
#include "ui/panel.h"

class Button;
class ImageView;
class Label;
class UIUpgradeFlash;

// What the descriptions of helper items and of wheels have in common: the next step, and its price. The first step
// costs coins and wood, all others gems.
class UtilityInfoPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<Label> nameField, levelField, descriptionField, levelUpTitleField;
    Ref<Label> coinCostField, woodCostField, gemsCostField, noBtnDescField;
    Ref<ImageView> picture;
    Ref<Button> levelUpButton, levelUpButtonGems;
    Ref<SceneObject> noBtnGO;
    Ref<UIUpgradeFlash> _uiUpgradeFlash;

    virtual void Unlock() = 0;
    virtual void LevelUp() = 0;

    void SetButtonPrices(int coins, int wood, int gems);

protected:
    struct Step {
        int level = 0;  // 0: not owned
        bool isDiscovered = false, canGrow = false;
        int forgeLevel = 0;
        int coins = 0, wood = 0, gems = 0;
    };
    // One button, or the reason why there is none.
    void ShowStep(const Step& next);
    bool PayUnlock(PlacementType placement, const std::string& report);
    bool PayLevelUp(PlacementType placement, const std::string& report);

    Step step;
};
