#pragma once
#include <vector>

#include "engine/motion/tween.h"
#include "engine/ui/scroll_view.h"
#include "home/progression/cards/menu_unit_empty_slot.h"
#include "home/progression/cards/menu_unit_item.h"
#include "ui/panel.h"

// The menu's screen of unit cards: the deck above, below it the other cards that the player owns,
// and those that are still to be won.
class UnitsPanel : public UIPanel::Panel {
public:
    using Card = MenuUnitItem::Card;
    using Items = std::vector<Ref<MenuUnitItem>>;
    using Headers = std::vector<Ref<SceneObject>>;

    // Set by the scene.
    Ref<SceneObject> uiCardPrefab, emptySlotPrefab;
    Ref<SceneObject> equippedParent, unlockedParent, lockedParent, lockedPremiumParent;
    Headers collectionPresentationObjects, lockedPresentationObjects, lockedPremiumPresentationObjects;
    Ref<MenuUnitItem> equippingUnitItem;
    Ref<SceneObject> equippingGO;
    Ref<ScrollView> scrollRect;
    Ref<UiRect> windowRect;
    float shakeDuration = 0.2f, maxShakeAngle = 2.5f;

    Items equippedUnitItems, collectionCards, lockedCards, lockedPremiumCards;
    std::vector<Ref<MenuUnitEmptySlot>> emptySlots;

    static bool IsPremiumUnit(const Ref<UnitData>& unitData) {
        return unitData && (unitData->unlockedAtArenaIndex == -1 || unitData->isSoftPremium);
    }

    bool ShowsCastle() const override { return true; }
    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;

    void PrepareCards();
    void UpdateCards();
    static std::vector<Ref<UnitData>> GetUnitsOrdered(std::vector<Ref<UnitData>> units);
    // Marks this card; none marks nothing. Ends the choice of a card to replace.
    void UpdateSelectedUnitBorder(const Card& checkCardData);
    Ref<SceneObject> FindCardObject(const std::string& cardId) const;

    // The deck is full: the player chooses who has to go.
    void EquipProcess(const Card& equippingCardData);
    void StopEquippingProcess();
    void OnEquippingAnimate(bool shouldAnimate);
    void EquipAndReplace(const Card& replacingCard);

    void ScrollToTop();
    void ScrollToTarget(Ref<UiRect> target, bool smooth);
    // A visit soon after the first lessons brings a gift, once somebody is free to train for it.
    void CheckWildCardsTutorial();
    static void StartWildCardsOnboardingTutorial(const Card& cardData);

private:
    void DropCardsWithoutSlot(int slots);
    void ShowDeck(int slots);
    void ShowLists();
    void LayOut();
    Routine PlayUnseenUnitUpgrades(std::vector<std::string> units);
    Routine ScrollIE(Ref<UiRect> target, bool smooth);

    std::vector<Tween> shakeTweens;
    RoutineHandle unseenUnitUpgradesRoutine, scrollRoutine;
};
