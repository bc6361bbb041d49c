#pragma once
#include "home/progression/cards/unit_upgrade_option.h"
#include "home/progression/training/ui_trainer_panel.h"
#include "ui/panel.h"

// Who would train a unit, and for how many levels.
class UnitLevelUpPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<UITrainerPanel> uiTrainerPanel;
    Ref<SceneObject> noTrainerAvailableGO;
    Ref<UnitUpgradeOption> normalUpgradeOption, maxUpgradeOption;
    Ref<SceneObject> wayToPieces;  // for whoever lacks them

    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void ForceClose();

    void SetData(const MenuUnitItem::Card& data);
    void RefreshSetData() {
        if (cachedUnitCardData) SetData(cachedUnitCardData);
    }

    void OnOneLevelUpgradeButtonClicked() { LevelUp(false); }
    void OnOneLevelUpgradeWithGems() { LevelUp(false); }
    void OnOneLevelUpgradeRVButtonClicked() { LevelUp(true); }
    void OnMaxLevelUpgradeButtonClicked();
    void OnMaxLevelUpgradeWithGems() { OnMaxLevelUpgradeButtonClicked(); }

private:
    static void LevelUp(bool isFromRV);

    MenuUnitItem::Card cachedUnitCardData;
};
