#include "home/progression/cards/wild_cards_onboarding_panel.h"

#include <algorithm>

#include "engine/ui/label.h"
#include "home/progression/cards/units_panel.h"
#include "home/shell/currency_particle_panel.h"
#include "player/cards/card_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

namespace {

constexpr const char* flight = "WildCardsOnboarding";
constexpr int coinStep = 50, cardStep = 5;
constexpr int lesson = 15;

// At least one step, and full steps.
int InSteps(int amount, int step) { return (std::max(amount, 1) + step - 1) / step * step; }

void Fly(CurrencyType type, const Ref<UiRect>& from) {
    if (auto sky = PanelController::Instance()->GetPanel<CurrencyParticlePanel>())
        sky->PlayParticle(type, from->Place().Position(), flight);
    else
        CurrencyController::Instance()->UpdateShown(type, flight);
}

}  // namespace

void WildCardsOnboardingPanel::SetData(const Card& cardData) {
    auto cards = CardController::Instance();
    futureMenuUnitItem->SetDataAsFuture(cardData);
    const int missing = cards->GetRequiredPiecesForUpgrade(cardData->level) - cardData->unusedPieces;
    cachedCoinsGifted = InSteps(cards->GetRequiredCoinForUpgrade(cardData->level), coinStep);
    cachedWildCardsGifted = InSteps(missing, cardStep);
    coinGiftAmount->SetText(FormatNumber::Format(cachedCoinsGifted));
    wildCardsGiftAmount->SetText(FormatNumber::Format(cachedWildCardsGifted));
    isClaimed = false;
}

void WildCardsOnboardingPanel::ClaimGift() {
    if (std::exchange(isClaimed, true)) return;
    auto money = CurrencyController::Instance();
    const auto give = [&](CurrencyType type, int amount) {
        money->ChangeAmount(type, amount, PlacementType::None, true, flight, false);
    };
    give(CurrencyType::Coin, cachedCoinsGifted);
    give(CurrencyType::WildCard, cachedWildCardsGifted);
    auto units = PanelController::Instance()->GetPanel<UnitsPanel>();
    units->UpdateCards();
    const auto card = units->FindCardObject(futureMenuUnitItem->cachedData->cardID);
    if (card) units->ScrollToTarget(card->Get<UiRect>(), true);
    Start(HandOver(card));
}

Routine WildCardsOnboardingPanel::HandOver(Ref<SceneObject> card) {
    Fly(CurrencyType::Coin, coinsImageRect);
    co_await Seconds(0.1f);
    Fly(CurrencyType::WildCard, wildCardsImageRect);
    co_await Seconds(0.25f);
    auto tutorial = TutorialController::Instance();
    tutorial->AssignWildcardsOnboardingCard(card);
    tutorial->CompleteTutorial(lesson);
    PanelController::Instance()->CloseSinglePanel(this);
}
