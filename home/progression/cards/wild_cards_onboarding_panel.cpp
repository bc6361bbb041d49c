#include "home/progression/cards/wild_cards_onboarding_panel.h"

#include <algorithm>

#include "engine/ui/label.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/cashier.h"
#include "home/shell/currency_particle_panel.h"
#include "player/cards/card_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

namespace {

const Cashier::Occasion gift{PlacementType::None, "WildCardsOnboarding", false};
constexpr int coinStep = 50, cardStep = 5;
constexpr int lesson = MenuLesson::FirstWildCards;

// At least one step, and full steps.
int InSteps(int amount, int step) { return (std::max(amount, 1) + step - 1) / step * step; }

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
    Cashier::Hand({RewardType::Coin, cachedCoinsGifted}, gift);
    Cashier::Hand({RewardType::WildCards, cachedWildCardsGifted}, gift);
    auto units = PanelController::Instance()->GetPanel<UnitsPanel>();
    units->UpdateCards();
    const auto card = units->FindCardObject(futureMenuUnitItem->cachedData->cardID);
    if (card) units->ScrollToTarget(card->Get<UiRect>(), true);
    Start(HandOver(card));
}

Routine WildCardsOnboardingPanel::HandOver(Ref<SceneObject> card) {
    CurrencyParticlePanel::Fly(CurrencyType::Coin, coinsImageRect->Place().Position(), gift.flight);
    co_await Seconds(0.1f);
    CurrencyParticlePanel::Fly(CurrencyType::WildCard, wildCardsImageRect->Place().Position(), gift.flight);
    co_await Seconds(0.25f);
    auto tutorial = TutorialController::Instance();
    tutorial->AssignWildcardsOnboardingCard(card);
    tutorial->CompleteTutorial(lesson);
    PanelController::Instance()->CloseSinglePanel(this);
}
