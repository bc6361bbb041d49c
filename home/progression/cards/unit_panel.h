#pragma once
#include "engine/base/date_time.h"
#include "home/progression/cards/menu_unit_item.h"
#include "ui/panel.h"

class SpecialUnitsUnlockHandler;
class UIUpgradeFlash;
class UnitGemUnlockHandler;

// The page of one unit: who it is, how strong, what the next level costs and brings.
//
// It exists in two forms. In one a level comes at once, in the other a trainer takes time for it;
// the game's settings choose.
class UnitPanel : public UIPanel::Panel {
public:
    using Card = MenuUnitItem::Card;
    enum class AbVariant { Control, Experiment };
    AbVariant abVariant = AbVariant::Control;

    // Set by the scene; those of only one form may be absent.
    Ref<Label> unitNameField, premiumUnitNameField, unitLevelField, unitDescriptionField;
    Ref<Label> piecesAmount, healthField, damageField, accuracyField, explosionField, projectilesField;
    Ref<MenuUnitItemSlider> piecesSlider;
    Ref<SceneObject> upgradeArrow, maxLevelGO;
    Ref<Button> levelUpButton;
    Ref<Label> levelUpCostField, wildCardsLevelUpCostField;
    Ref<SceneObject> wildCardGroup, upgradeTextMiddleGO, upgradeTextTopGO, upgradeTimerGO;
    Ref<Label> upgradeTimerText;
    Ref<SceneObject> equipButton, cancelEquipButton, RVUpgradeButton;
    Ref<Button> backButton;
    // For a unit that the player doesn't own yet: where it comes from, or one of the offers.
    Ref<Label> howToGetField;
    Ref<SpecialUnitsUnlockHandler> specialUnitsUnlockHandler, specialUnitsLoginUnlockHandler;
    Ref<SpecialUnitsUnlockHandler> specialUnitsStarterPackHandler;
    Ref<UnitGemUnlockHandler> unitGemUnlockHandler;
    Ref<UiRect> windowRect;
    Ref<Tessaro::Background> portraitPlate;  // behind the figure

    AbVariant Variant() const { return abVariant; }
    bool IsInPlay() const override;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void ToggleBackButton(bool toggle);

    void SetData(const Card& cardData);
    const Card& GetCachedData() const { return cachedData; }
    void CalculateStats(bool isUnlocked);
    void HandleButtons();
    void HandleShouldShowRV(bool showRV);
    void ToggleWildCardGroup(bool toggle) {
        if (wildCardGroup) wildCardGroup->SetActive(toggle);
    }

    // The training.
    void SetTimeText();
    void UpdateUpgradeEndTime();
    void RefreshUpgradeEndTime();
    void OnTimedUnitUpgraded(std::string cardId);

    // Buttons.
    void OnEquipClicked();
    void OnCancelEquipClicked();
    void OnCloseClicked();
    void OnABLevelUpClicked();
    void OnLevelUpClicked(bool isFromRV);
    void LevelUp() { OnLevelUpClicked(false); }
    void LevelUpByVideo() { OnLevelUpClicked(true); }
    void OnMaxLevelUpClicked();
    void OnInstantLevelUpClicked() {}
    // The card was bought with gems.
    void TriggerUnlockCard();

    void OnFrame() override;

private:
    Routine ShowCard(Card card);
    void ShowTraining();
    void ShowName();
    void ShowPieces();
    // Whether there is one.
    bool ShowUnlockOffers(bool isOwned);
    bool IsTraining() const;
    void PlayFlash();

    // What both ways to level up share: payment, the training or the new level, and the thanks.
    bool Pay(int coins, int pieces, int levels);
    int StartTraining(int targetLevel) const;
    void ChangePanels(bool isTraining);

    Card cachedData;
    Ref<UnitData> unitData;
    DateTime endUpgradeTime;
    Ref<UIUpgradeFlash> uiUpgradeFlash;
};
