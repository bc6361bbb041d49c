#include "devtools/offer_cheats.h"

#include "devtools/cheats_panel.h"
#include "devtools/written_number.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/events/monetization_event_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "home/store/piggy_bank/piggy_bank_swing_animator.h"
#include "ui/panel_controller.h"

using MonetizationEvents::MonetizationEventController;

namespace {

// In the first arena, too.
Ref<PiggyBankController> OpenBank() {
    auto bank = PiggyBankController::Instance();
    bank->DebugSetMockUnlockArenaIndex(0);
    bank->DebugSetOverrideUnlockArena(true);
    return bank;
}

}  // namespace

void OfferCheats::StartNextEvent() { MonetizationEventController::Instance()->DebugForceNextEvent(); }
void OfferCheats::ForgetEvents() { MonetizationEventController::Instance()->DebugResetAll(); }
void OfferCheats::WriteEventsDown() { MonetizationEventController::Instance()->DebugPrintStatus(); }

void OfferCheats::PassEventDays() {
    const int days = WrittenNumber<int>(eventDays).value_or(1);
    auto events = MonetizationEventController::Instance();
    days == 0 ? events->ClearDebugTimeOffset() : events->DebugAddDays(days);
}

void OfferCheats::OpenChain() {
    PanelController::Instance()->CloseSinglePanel<CheatsPanel>();
    ChainOfferController::Instance()->DebugOpenPopup();
}

void OfferCheats::ClaimStep() { ChainOfferController::Instance()->DebugClaimCurrentStep(); }
void OfferCheats::ClaimStepAtOnce() { ChainOfferController::Instance()->DebugClaimCurrentStepInstant(); }
void OfferCheats::ClaimUntilPaidStep() { ChainOfferController::Instance()->DebugClaimUntilPaidStep(); }
void OfferCheats::ClaimUntilMilestone() { ChainOfferController::Instance()->DebugClaimUntilMilestone(); }
void OfferCheats::AddTokens() { ChainOfferController::Instance()->DebugAddTokens(); }
void OfferCheats::RepeatChain() { ChainOfferController::Instance()->DebugResetCurrentEvent(); }
void OfferCheats::RebuildChain() { ChainOfferPopUp::Instance()->DebugForceRefresh(); }

// As after a battle.
void OfferCheats::ShowOffer() {
    PanelController::Instance()->CloseSinglePanel<CheatsPanel>();
    auto offers = PopUpController::Instance();
    offers->ForceShowOnce();
    offers->ShowAfterBattle();
}

void OfferCheats::CloseOffers() { PopUpController::Instance()->HideAll(); }

void OfferCheats::SetBankTier() {
    PiggyBankController::Instance()->DebugSetTier(WrittenNumber<int>(bankTier).value_or(1) - 1);
}

void OfferCheats::FillBank() { OpenBank()->DebugFillToCapacity(); }

void OfferCheats::BuyBank() { PiggyBankController::Instance()->MockPurchase(); }

void OfferCheats::WinForBank() {
    PanelController::Instance()->CloseSinglePanel<CheatsPanel>();
    OpenBank()->DebugSimulateWin();
}

void OfferCheats::SwingBank() {
    PanelController::Instance()->CloseSinglePanel<CheatsPanel>();
    if (auto rope = SceneObject::Find<PiggyBankSwingAnimator>()) rope->DebugTriggerSwing();
}

void OfferCheats::HoldBank() {
    if (auto rope = SceneObject::Find<PiggyBankSwingAnimator>()) rope->StopDebugSwing();
}

void OfferCheats::EmptyBank() { PiggyBankController::Instance()->DebugResetAll(); }
