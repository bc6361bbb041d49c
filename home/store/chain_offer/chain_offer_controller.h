#pragma once
#include <functional>
#include <optional>

#include "core/mono_singleton.h"
#include "home/store/chain_offer/chain_offer_data.h"

// The chain of offers that runs: which step is next, what it gives, what it costs, and how full
// the bar of the event's tokens is. The calendar of events starts and ends it; its window claims
// and buys the steps:
//
//     if (const auto* step = chain->GetCurrentStep(); step && step->IsFree()) chain->ClaimFreeStep();
class ChainOfferController : public MonoSingleton<ChainOfferController> {
public:
    using Config = std::shared_ptr<ChainOffer::ChainOfferConfigSO>;
    using Step = ChainOffer::ChainOfferStepData;
    using Reward = ChainOffer::ChainOfferRewardData;
    // A chest that was put off comes along: whoever asked for that grants it when its time has come.
    using OnStepDone = std::function<void(bool success, const std::optional<Reward>& deferredChest)>;

    std::vector<Config> availableConfigs;  // config/chain_offers, unless set before
    Config activeConfig;

    Event<> OnChainOfferStarted, OnChainOfferEnded;
    Event<> OnStepClaimed;        // after a last step: after the end
    Event<> OnChainOfferUpdated;  // steps or tokens

    const Config& GetActiveConfig() const { return activeConfig; }
    const ChainOffer::ChainOfferData& SaveData() const { return progress; }

    // Ends the chain that runs, unless it is this one, and goes on where this one stood.
    bool SwitchToConfig(const std::string& eventId);
    bool SwitchToConfig(Config config);

    // A chain whose time is over is ended by whoever asks first.
    bool IsChainActive();
    bool CanStartChain();
    bool IsOnCooldown(const std::string& chainId) const;
    // Has the player got far enough?
    static bool MeetsUnlockConditions(const ChainOffer::ChainOfferConfigSO& config);
    void StartChain();
    void EndChain(bool completed);
    void CheckExpiration();

    int GetCurrentStepIndex() const { return progress.currentStepIndex; }
    // None when no chain runs, and behind its last step.
    const Step* GetCurrentStep();
    bool CanClaimCurrentStep() { return GetCurrentStep(); }
    const Step* GetStep(int index) const { return activeConfig ? activeConfig->GetStep(index) : nullptr; }
    int GetTotalSteps() const { return activeConfig ? activeConfig->TotalSteps() : 0; }
    bool IsStepClaimed(int index) const { return GetStep(index) && progress.IsStepClaimed(index); }
    int GetPaidStepsClaimed() const;

    // Both hand over the rewards and go on to the next step. False: nothing has changed.
    bool ClaimFreeStep();
    bool ClaimFreeStepDeferChest(std::optional<Reward>& deferredChest);
    // The callback comes exactly once, maybe much later.
    void PurchasePaidStep(OnStepDone onComplete, bool deferChest);
    // For a step that was paid but never handed over.
    void TryRestorePurchasePaidStep(OnStepDone onComplete, bool deferChest);
    // Hands over what was paid for in an earlier run, whatever has become of its event.
    void Restore(const std::string& productId);

    int GetEventTokens() const { return progress.eventTokensCollected; }
    int GetTokenTierIndex() const { return progress.tokenTierIndex; }
    int GetMaxEventTokens() const;  // of this tier; 0 without tokens
    float GetTokenProgressPercent() const { return progress.GetProgressPercent(GetMaxEventTokens()); }
    void AddEventTokens(int amount);
    bool HasPendingTokenRewards() const { return !progress.pendingTokenRewards.empty(); }
    // Hands over the oldest milestone that was reached, and tells its kind; none when there is none.
    // A chest opens its screen at once.
    std::optional<ChainOffer::ChainOfferRewardType> TryGrantNextPendingTokenReward();

    TimeSpan GetRemainingTime();
    // The arena in which this chain began: all its amounts are those of that arena.
    int GetRewardScalingArenaIndex() const;
    static int GetCurrentArenaIndexForRewardScaling();
    int GetNbrEvent(const std::string& eventId) const;  // how often it has started
    void IncrementEntryCount();
    void ClearCooldown(const std::string& chainId);

    void Save() const;
    void LoadSaveData();

    // For developers: paid steps cost nothing.
    void DebugStartChain();
    void DebugAddTokens() { AddEventTokens(100); }
    void DebugResetSaveData();
    void DebugResetAll();
    void DebugResetCurrentEvent();
    void DebugClaimCurrentStep();
    bool MockPurchasePaidStep();
    bool MockPurchasePaidStepDeferChest(std::optional<Reward>& deferredChest);
    void DebugClaimCurrentStepInstant();
    void DebugClaimUntilPaidStep();
    void DebugClaimUntilMilestone();
    void DebugGrantAllPendingTokenRewards();
    void DebugOpenPopup();

protected:
    void OnInitialized() override;

private:
    // A step that is being paid, and how the chain stood when that began.
    struct Purchase {
        std::shared_ptr<const Step> step;
        ChainOffer::ChainOfferData run;
        bool deferChest = false;
    };

    Config FindConfig(const std::string& eventId) const;
    bool HasProgress() const;  // in the active chain
    // The step that can be taken, or none with a word in the log.
    const Step* StepToTake(const std::string& refusal);
    const Step* StepToClaim();
    const Step* StepToBuy(const std::string& tag);
    // Hands it over. Of two chests the second one is shown with the first.
    static std::optional<Reward> Grant(const Step& step, bool deferChest);
    std::optional<Reward> Take(const Step& step, bool deferChest);
    std::optional<Reward> Finish(const Purchase& purchase);
    void CompleteCurrentStep();
    void CollectTokens(int amount);
    int CountStart();
    void DebugClaimUntil(const std::function<bool()>& isReached);

    ChainOffer::ChainOfferData progress;
    std::vector<ChainOffer::ChainOfferCooldownData> cooldowns;
    std::vector<ChainOffer::ChainOfferEventAnalytics> eventAnalytics;
};
