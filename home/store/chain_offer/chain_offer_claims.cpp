#include "home/store/chain_offer/chain_offer_claims.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/motion/sequence.h"
#include "home/shell/currency_particle_panel.h"
#include "home/store/chain_offer/chain_offer_animator.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/chain_offer/chain_offer_token_bar.h"
#include "player/reports/analytics_controller.h"
#include "ui/panel_controller.h"

using namespace ChainOffer;

namespace {

bool IsChest(const auto& reward) { return reward.type == ChainOfferRewardType::Chest; }

}  // namespace

void ChainOfferClaims::HandleRestorePurchase() {
    TryTake(ChainOfferController::Instance()->GetCurrentStepIndex(), Way::Restore);
}

void ChainOfferClaims::TryTake(int stepIndex, Way way) {
    auto window = Get<ChainOfferPopUp>();
    if (!window->TakesTaps()) return;
    const int current = ChainOfferController::Instance()->GetCurrentStepIndex();
    if (stepIndex == current) {
        Take(stepIndex, way);
        return;
    }
    Log::Warning(Format("[ChainOfferPopUp] Ignoring claim/purchase for step {0} because current step is {1}.",
                        stepIndex, current));
    window->RefreshUI();
}

// From the tap until the player owns it. This goes on when the window is closed meanwhile.
Task<> ChainOfferClaims::Take(int stepIndex, Way way) {
    isRunning = true;
    auto bar = Get<ChainOfferTokenBar>();
    const auto event = ChainOfferController::Instance()->GetActiveConfig();
    SoundController::Play(SoundType::PurchaseChimes);
    co_await RealSeconds(claimStartDelay);
    co_await Until([bar] { return !bar->IsGranting(); });

    auto chain = ChainOfferController::Instance();
    const Step* current = chain->GetCurrentStep();
    if (!current || chain->GetCurrentStepIndex() != stepIndex || chain->GetActiveConfig() != event) {
        Finish();
        co_return;
    }
    const Step step = *current;
    if (step.tokenRewardAmount > 0) bar->WaitForFlight();
    const bool isTaken = co_await Ask(way, std::ranges::any_of(step.rewards, IsChest<ChainOfferRewardData>));
    if (isTaken && way != Way::Restore)
        if (auto reports = AnalyticsController::Instance()) reports->TrackTreasureEvent(stepIndex + 1);
    // While it was paid for, another event may have begun.
    const bool isThere = Get<ChainOfferPopUp>()->IsOpen() && chain->GetActiveConfig() == event;
    if (isTaken && isThere && IsActiveAndEnabled())
        show = Start(Show(stepIndex, step));
    else
        Finish();
}

Task<bool> ChainOfferClaims::Ask(Way way, bool hasChest) {
    auto chain = ChainOfferController::Instance();
    answer.reset();
    // The chest is opened in the moment of the answer: nothing that happens to this window can lose it.
    const ChainOfferController::OnStepDone onDone = [self = Ref(this)](bool success, const auto& chest) {
        if (chest) chest->GrantReward();
        if (!self) return;
        self->answer = success;
        if (chest) self->Get<ChainOfferPopUp>()->HideForChestOpening();
    };
    if (way == Way::Buy) {
        chain->PurchasePaidStep(onDone, hasChest);
    } else if (way == Way::Restore) {
        chain->TryRestorePurchasePaidStep(onDone, hasChest);
    } else {
        std::optional<ChainOfferRewardData> chest;
        const bool isClaimed = chain->ClaimFreeStepDeferChest(chest);
        onDone(isClaimed, chest);
    }
    co_await Until([this] { return answer.has_value(); });
    co_return *answer;
}

// What the player sees of it.

Routine ChainOfferClaims::Show(int stepIndex, Step step) {
    auto window = Get<ChainOfferPopUp>();
    auto animator = Get<ChainOfferAnimator>();
    co_await Until([window] { return !window->IsHiddenForChestOpening(); });
    if (const auto item = window->ItemOf(stepIndex))
        for (size_t slot = 0; slot < ChainOfferStepData::RewardsThatCount; ++slot) co_await ShowReward(item, slot);
    Advance(stepIndex, step);
    co_await Until([animator] { return !animator->IsAnimating(); });
    Finish();
}

Routine ChainOfferClaims::ShowReward(Ref<ChainOfferStepItem> item, size_t slot) {
    const auto picture = item->RewardIcon(slot);
    if (!picture) co_return;
    const Ref<SceneObject> icon = picture->Object();
    Sequence(icon)
        .Append(Tweens::Scale(icon, claimRewardPopScale, claimRewardPopDuration / 2).Eased(Ease::OutBack))
        .Append(Tweens::Scale(icon, 1, claimRewardPopDuration / 2).Eased(Ease::InOutSine))
        .InRealTime();
    co_await RealSeconds(claimRewardPopDuration);

    const auto currency = item->RewardCurrency(slot);
    auto flights = PanelController::Find<CurrencyParticlePanel>();
    if (currency && flights) {
        SoundController::Play(SoundType::TheForgeRewardUpgrade);
        flights->PlayParticle(*currency, icon->transform.Position(), "ChainOffer");
        co_await RealSeconds(flights->GetEstimatedParticleDuration(*currency) * claimCurrencyParticleWaitMultiplier);
    }
    co_await RealSeconds(claimRewardBetweenDelay);
}

void ChainOfferClaims::Advance(int stepIndex, const Step& step) {
    auto window = Get<ChainOfferPopUp>();
    auto animator = Get<ChainOfferAnimator>();
    auto bar = Get<ChainOfferTokenBar>();
    auto chain = ChainOfferController::Instance();

    // A chest that the tokens have won comes first: only then the next step opens.
    const bool winsChest = std::ranges::any_of(chain->SaveData().pendingTokenRewards, IsChest<ChainOfferPendingReward>);
    if (winsChest)
        window->deferredUnlockStepIndex = stepIndex + 1;
    else
        SoundController::Play(SoundType::MilestoneUnlock);

    ChainOfferAnimator::Advance advance{.claimedStepIndex = stepIndex, .playUnlockAnimation = !winsChest};
    const auto item = window->ItemOf(stepIndex);
    if (item && chain->GetActiveConfig()->useEventTokens && step.tokenRewardAmount > 0) {
        const Vec3 from = item->tokenRewardIcon->Place().Position();
        advance.onTokenSquishStart = [=, tokens = step.tokenRewardAmount] {
            bar->PlayEventTokenParticles(from, tokens);
        };
        advance.holdBeforeConsume = std::max(bar->GetEventTokenTotalSequenceSeconds() -
                                                 animator->GetEstimatedClaimSecondsFromTokenSquishToConsumeStart(),
                                             0.f) *
                                    claimTokenParticleHoldMultiplier;
    }
    if (stepIndex + 1 == chain->GetTotalSteps()) advance.onComplete = [window] { window->PlayCompletionParticles(); };
    animator->TryPlayAdvanceSequence(advance);
}

void ChainOfferClaims::StopShowing() {
    unlock.Stop();
    Get<ChainOfferPopUp>()->deferredUnlockStepIndex = -1;
    if (!show.IsRunning()) return;
    show.Stop();
    Finish();
}

void ChainOfferClaims::Finish() {
    auto window = Get<ChainOfferPopUp>();
    isRunning = false;
    Get<ChainOfferTokenBar>()->StopWaiting();
    window->RefreshUI();
    if (window->deferredUnlockStepIndex >= 0) unlock = Start(UnlockAfterChest());
}

Routine ChainOfferClaims::UnlockAfterChest() {
    auto window = Get<ChainOfferPopUp>();
    auto bar = Get<ChainOfferTokenBar>();
    co_await Until([=] { return !bar->IsBusy() && !window->IsHiddenForChestOpening(); });
    window->deferredUnlockStepIndex = -1;
    SoundController::Play(SoundType::MilestoneUnlock);
    Get<ChainOfferAnimator>()->TryPlayUnlockSequence();
}
