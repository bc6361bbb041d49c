#pragma once
#include "home/progression/cards/menu_unit_item.h"
#include "home/progression/training/ui_trainer_panel.h"
#include "ui/panel.h"

struct TimedUnitData;

// A unit in training: how long still, who trains it, and how to have it sooner.
class UnitUpgradingPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<Label> titleField, currentLevelField, nextLevelField, timeLeftField, gemsCostField;
    Ref<UITrainerPanel> uiTrainerPanel;
    Ref<SceneObject> stopwatchGO, checkGO, continueButton, emptySpace;
    Ref<MenuUnitItem> upgradedUnit;
    Ref<Button> instantUpgradeButton;
    Ref<SceneObject> rvButton;
    Ref<UiParticles> reducedTimeParticle;

    void Init() override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void ForceClose();

    // The card must be in training.
    void SetData(const MenuUnitItem::Card& cardData);
    void TrainingStarts();
    void TrainingDone();
    void ResetRefreshState();
    void RefreshAll();
    void StartRefreshing();
    void StopRefreshing() { refreshCoroutine.Stop(); }
    void RefreshTimeLeft();
    void RefreshInstantUpgrade();
    void RefreshRewardedVideoButton();

    void OnInstantUpgradeWithGems();
    void OnReduceTimeRVButtonClicked();
    void TriggerReduceTimeParticle();

    void OnDisabled() override { StopRefreshing(); }
    void OnFrame() override;

private:
    const TimedUnitData* Job() const;
    Routine Refresh();

    MenuUnitItem::Card cachedCardData;
    bool isTraining = false;
    int cachedGemsCost = 0, lastSecondsRemaining = 0, lastGemsCost = -1;
    bool lastCanAfford = false;
    RoutineHandle refreshCoroutine;
};
