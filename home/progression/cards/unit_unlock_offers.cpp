#include "home/progression/cards/unit_unlock_offers.h"

#include <algorithm>

#include "core/localization/localization.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/unit_preview_panel.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/shell/top_bar_panel.h"
#include "home/store/iap/scroll_to_element.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/workshop/editor/price_text.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "ui/panel_controller.h"

using Quillon::Distribution::Localization;

namespace {

constexpr int gemsPerArena = 50, leastGems = 100;

}  // namespace

void SpecialUnitsUnlockHandler::SetData(bool toggle, const std::string& unitId, bool isLastItemInLoginStreak,
                                        bool isUnlockInStarterPack) {
    Object()->SetActive(toggle);
    cachedUnitId = unitId;
    if (!toggle) return;
    const auto pack = StarterPackController::Instance;
    const bool isPackOn = !isUnlockInStarterPack || (pack && pack->Active());
    buyInStoreButton->isInteractable = isLastItemInLoginStreak && isPackOn;
    buttonText->SetText(Localization::GetTranslation(!isLastItemInLoginStreak ? "units_notDiscovered"
                                                     : !isPackOn              ? "活动尚未开启"
                                                                              : usualText));
}

void SpecialUnitsUnlockHandler::OnPreviewClicked() { UnitPreviewPanel::Preview(cachedUnitId); }

void SpecialUnitsUnlockHandler::ShowUnitInStore() { ScrollToElement::Instance()->ScrollToUnits(); }

void SpecialUnitsUnlockHandler::ShowDailyLoginPopup() {
    TopBarPanel::OpenMenuPanel();
    LoginStreakController::Instance()->OpenFromMenu();
}

void SpecialUnitsUnlockHandler::ShowStaterPackPopup() {
    GameController::Instance()->PlayClick();
    TopBarPanel::OpenMenuPanel();
    if (auto pack = StarterPackController::Instance) pack->OpenStarterPack();
}

void UnitGemUnlockHandler::SetData(bool toggle, int unlockedAtArenaIndex, const std::string& unitId) {
    Object()->SetActive(toggle);
    cachedUnitId = unitId;
    cachedUnlockedAtArenaIndex = unlockedAtArenaIndex;
    if (toggle) SetPrice();
}

// The farther away the arena, the dearer.
void UnitGemUnlockHandler::SetPrice() {
    const int arenas = cachedUnlockedAtArenaIndex - CurrentArena();
    cachedPrice = std::max(arenas, 0) * gemsPerArena + leastGems;
    PriceText::Show(gemsPriceText, cachedPrice, CurrencyType::Gems);
    unlockWithGemsButton->onClick.Clear();
    unlockWithGemsButton->onClick.Add(this, &UnitGemUnlockHandler::UnlockWithGems);
}

void UnitGemUnlockHandler::OnPreviewClicked() { UnitPreviewPanel::Preview(cachedUnitId); }

void UnitGemUnlockHandler::UnlockWithGems() {
    // Two quick taps buy it once.
    const auto card = CardController::Instance()->GetUnitCardData(cachedUnitId);
    if (!card || card->isUnlocked) return;
    if (!CurrencyController::Instance()->Pay({.gems = cachedPrice}, PlacementType::Unit_UnlockWithGems))
        return SetPrice();
    if (auto analytics = AnalyticsController::Instance()) analytics->TrackGemCostEvent(cachedPrice, "解锁卡牌");
    PanelController::Find<UnitPanel>()->TriggerUnlockCard();
}
