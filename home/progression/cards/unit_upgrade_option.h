#pragma once
#include "home/progression/cards/menu_unit_item.h"

class DisabledButtonClickCatcher;

// One offer to level a unit up: by one level, or by as many as the player can pay.
class UnitUpgradeOption : public Component {
public:
    // Set by the scene.
    Ref<Label> currentLevelField, nextLevelField, piecesField, upgradeTimeField;
    Ref<MenuUnitItemSlider> piecesSlider;
    Ref<SceneObject> upgradeArrow, timeHolder, resourcesNeededHolder;
    Ref<Label> rnCoinsCostField, rnWildCardsCostField;
    Ref<SceneObject> rnWildCardsHolder;
    Ref<Button> upgradeButton;
    Ref<Label> upgradeCoinsCostField, upgradeWildCardsCostField;
    Ref<SceneObject> upgradeWildCardsHolder;
    Ref<DisabledButtonClickCatcher> normalUpgradeDBCC, gemsUpgradeDBCC;
    Ref<SceneObject> rvUpgradeButtonGO;  // only for one level
    Ref<Button> upgradeWithGemsButton;
    Ref<Label> upgradeGemsCostField;
    bool isForOneLevel = true;

    void SetData(const MenuUnitItem::Card& cardData, int levelsToUpgrade, int availableTrainer);
    void ToggleButton(int index);
    void UpgradeWithGems();

private:
    struct Price {
        int coins = 0, pieces = 0, missing = 0;
        bool hasCoins = false, hasPieces = false;
    };
    void OfferTraining(const Price& price, bool canUpgrade);
    void OfferForGems(const Price& price, bool canUpgrade, int seconds);

    int cachedGemsCost = 0;
};
