#pragma once
#include "engine/object/task.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_step_item.h"

// Takes the steps of the chain offer's window: a tap claims or buys the current one, and then
// its rewards fly to their counters, its tokens to the bar, and the next step comes.
//
// The player owns everything from the moment in which the controller says yes. What follows is
// only to be seen, and can be cut short.
class ChainOfferClaims : public Component {
public:
    // Seconds of real time.
    float claimStartDelay = 0.15f;
    float claimRewardPopScale = 1.5f, claimRewardPopDuration = 0.12f, claimRewardBetweenDelay = 0.05f;
    float claimCurrencyParticleWaitMultiplier = 1;  // of a flight; 0 goes on at once
    float claimTokenParticleHoldMultiplier = 1;

    void HandleStepClaim(int stepIndex) { TryTake(stepIndex, Way::Claim); }
    void HandleStepPurchase(int stepIndex) { TryTake(stepIndex, Way::Buy); }
    // For a step that was paid, but never came.
    void HandleRestorePurchase();

    bool IsRunning() const { return isRunning; }
    void StopShowing();

private:
    enum class Way { Claim, Buy, Restore };
    using Step = ChainOffer::ChainOfferStepData;

    void TryTake(int stepIndex, Way way);
    Task<> Take(int stepIndex, Way way);
    Task<bool> Ask(Way way, bool hasChest);
    Routine Show(int stepIndex, Step step);
    Routine ShowReward(Ref<ChainOfferStepItem> item, size_t slot);
    void Advance(int stepIndex, const Step& step);
    void Finish();
    Routine UnlockAfterChest();

    bool isRunning = false;
    std::optional<bool> answer;  // to the last wish
    RoutineHandle show, unlock;
};
