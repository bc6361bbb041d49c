#include "home/progression/utilities/utilities_panel.h"

#include <algorithm>

#include "engine/ui/scroll_view.h"
#include "field/battle/battle_controller.h"
#include "field/castle/drive/castle_movement.h"
#include "home/progression/utilities/helper_item_info_panel.h"
#include "home/progression/utilities/menu_helper_item.h"
#include "home/progression/utilities/menu_wheels_item.h"
#include "home/progression/utilities/utilities_tab_switcher.h"
#include "home/progression/utilities/wheel_info_panel.h"
#include "home/retention/tutorial/utilities_tutorial_controller.h"
#include "home/workshop/works/engineers_controller.h"
#include "player/catalogue/wheel_data.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "ui/panel_controller.h"

namespace {

template <class Card>
void MakeCards(std::vector<Ref<Card>>& cards, size_t count, const Ref<SceneObject>& original,
               const Ref<SceneObject>& parent) {
    while (cards.size() < count) {
        auto card = Instantiate(original, parent);
        card->SetActive(true);
        cards.push_back(card->Get<Card>());
    }
}

template <class Card>
void ShowCards(const std::vector<Ref<Card>>& cards, const auto& items) {
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->Object()->SetActive(i < items.size());
        if (i < items.size()) cards[i]->SetData(items[i]);
    }
}

template <class Panel>
void Tell(const auto& item) {
    auto panels = PanelController::Instance();
    panels->OpenSinglePanel<Panel>();
    if (item) panels->GetPanel<Panel>()->SetData(item);
}

Ref<CastleMovement> PlayersCastle() {
    auto battle = BattleController::Instance();
    return battle ? battle->castleMovers[0] : nullptr;
}

}  // namespace

void UtilitiesPanel::Init() {
    Panel::Init();
    PrepareCards();
}

// Helpers come first in the row.
void UtilitiesPanel::PrepareCards() {
    auto utilities = UtilitiesController::Instance();
    const size_t helpers =
        std::max(utilities->GetOffensiveHelperItemsData().size(), utilities->GetDefensiveHelperItemData().size());
    MakeCards(helperItemCards, helpers, menuHelperItemPrefab, collectionParent);
    MakeCards(wheelsItemCards, utilities->GetWheelsData().size(), menuWheelsItemPrefab, collectionParent);
}

void UtilitiesPanel::Open(float animTime, bool animateFade) {
    if (auto engineers = EngineersController::Instance()) engineers->HoldIdleEngineersAtBorder(true);
    Panel::Open(animTime, animateFade);
    if (auto lesson = UtilitiesTutorialController::Instance()) lesson->OpenedPanel();
    Get<UtilitiesTabSwitcher>()->OnTabSelected(wheelsTabIndex);
    Tell<WheelInfoPanel>(UtilitiesController::Instance()->GetEquippedWheelData());
    scrollRect->SetNormalizedPosition({});
    auto purse = CurrencyController::Instance();
    purse->onCurrencyChange.Remove(this, &UtilitiesPanel::UpdateNotifyingDots);
    purse->onCurrencyChange.Add(this, &UtilitiesPanel::UpdateNotifyingDots);
    UpdateNotifyingDots();
}

void UtilitiesPanel::Close(float animTime, bool animateFade) {
    if (auto purse = CurrencyController::Instance())
        purse->onCurrencyChange.Remove(this, &UtilitiesPanel::UpdateNotifyingDots);
    if (isOpen) {
        if (auto lesson = UtilitiesTutorialController::Instance()) lesson->ClosedPanel();
        ResetToCorrectWheels();
        if (auto engineers = EngineersController::Instance()) engineers->HoldIdleEngineersAtBorder(false);
    }
    Panel::Close(animTime, animateFade);
}

void UtilitiesPanel::UpdateCards(int collectionIndex) {
    const bool isRefresh = collectionIndex == currentCollectionIndex;
    if (!isRefresh) {
        ResetToCorrectWheels();
        currentCollectionIndex = collectionIndex;
        scrollRect->SetNormalizedPosition({});
    }
    if (collectionIndex == offensiveHelperItemTabIndex || collectionIndex == defensiveHelperItemTabIndex)
        ShowHelpers(isRefresh);
    else
        ShowWheels(isRefresh);
}

void UtilitiesPanel::ShowHelpers(bool isRefresh) {
    auto utilities = UtilitiesController::Instance();
    const bool isOffensive = currentCollectionIndex == offensiveHelperItemTabIndex;
    const auto helpers =
        isOffensive ? utilities->GetOffensiveHelperItemsData() : utilities->GetDefensiveHelperItemData();
    ShowCards(wheelsItemCards, std::vector<std::shared_ptr<WheelData>>());
    ShowCards(helperItemCards, helpers);
    if (isRefresh || helpers.empty()) return;
    auto equipped =
        isOffensive ? utilities->GetEquippedOffensiveHelperItemData() : utilities->GetEquippedDefensiveHelperItemData();
    Tell<HelperItemInfoPanel>(equipped ? equipped : helpers.front());
}

void UtilitiesPanel::ShowWheels(bool isRefresh) {
    auto utilities = UtilitiesController::Instance();
    ShowCards(helperItemCards, HelperItemSO::List());
    ShowCards(wheelsItemCards, utilities->GetWheelsData());
    if (!isRefresh) Tell<WheelInfoPanel>(utilities->GetEquippedWheelData());
}

void UtilitiesPanel::UpdateNotifyingDots() {
    auto utilities = UtilitiesController::Instance();
    auto tabs = Get<UtilitiesTabSwitcher>();
    tabs->ToggleNotifyDotOnTab(offensiveHelperItemTabIndex,
                               utilities->AnyUpgradesAvailableForHelperItems(HelperItemType::Offensive));
    tabs->ToggleNotifyDotOnTab(defensiveHelperItemTabIndex,
                               utilities->AnyUpgradesAvailableForHelperItems(HelperItemType::Defensive));
    tabs->ToggleNotifyDotOnTab(wheelsTabIndex, utilities->AnyUpgradesAvailableForWheels());
}

void UtilitiesPanel::UpdateCurrentlyDisplayedCardData() {
    UpdateCards(currentCollectionIndex);
    UpdateNotifyingDots();
}

void UtilitiesPanel::ToggleSelectedBorderOnCards(const std::shared_ptr<HelperItemSO>& helper) {
    for (const auto& card : helperItemCards) card->ToggleSelectedBorder(card->CompareData(helper));
}
void UtilitiesPanel::ToggleSelectedBorderOnCards(const std::shared_ptr<WheelData>& wheel) {
    for (const auto& card : wheelsItemCards) card->ToggleSelectedBorder(card->CompareData(wheel));
}

void UtilitiesPanel::ResetToCorrectWheels() {
    auto wheel = UtilitiesController::Instance()->GetEquippedWheelData();
    if (auto castle = PlayersCastle(); castle && castle->activeWheel != wheel) ShowWheelOnCastle(wheel);
}

void UtilitiesPanel::ShowWheelOnCastle(std::shared_ptr<WheelData> wheel) {
    if (auto castle = PlayersCastle()) castle->SetActiveWheel(std::move(wheel), 0);
}
