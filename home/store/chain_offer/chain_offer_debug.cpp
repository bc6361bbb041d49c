// What developers do with chain offers.
#include "engine/base/log.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"

namespace {

constexpr int mostStepsAtOnce = 100;

void Warn(const std::string& text) { Log::Warning("[ChainOffer] " + text); }

}  // namespace

void ChainOfferController::DebugStartChain() {
    if (!activeConfig) return Warn("No active config assigned!");
    ClearCooldown(activeConfig->eventId);
    progress = {};
    Save();
    StartChain();
}

void ChainOfferController::DebugResetSaveData() {
    progress = {};
    cooldowns.clear();
    eventAnalytics.clear();
    Save();
}

void ChainOfferController::DebugResetAll() {
    DebugResetSaveData();
    if (CanStartChain()) StartChain();
}

void ChainOfferController::DebugResetCurrentEvent() {
    if (!IsChainActive()) return Warn("[Debug] Cannot reset - chain not active.");
    progress.currentStepIndex = progress.eventTokensCollected = progress.tokenTierIndex = 0;
    progress.tokenTierRewardClaimed = false;
    progress.claimedStepIndices.clear();
    progress.pendingTokenRewards.clear();
    Save();
    OnChainOfferUpdated();
}

void ChainOfferController::DebugClaimCurrentStep() {
    const Step* step = GetCurrentStep();
    if (!step) return Warn("No current step to claim.");
    step->IsFree() ? ClaimFreeStep() : MockPurchasePaidStep();
}

bool ChainOfferController::MockPurchasePaidStep() {
    const Step* step = StepToBuy("[MOCK IAP]");
    if (step) Take(*step, false);
    return step;
}

bool ChainOfferController::MockPurchasePaidStepDeferChest(std::optional<Reward>& deferredChest) {
    const Step* step = StepToBuy("[MOCK IAP]");
    deferredChest = step ? Take(*step, true) : std::nullopt;
    return step;
}

void ChainOfferController::DebugClaimCurrentStepInstant() {
    int steps = 0;
    DebugClaimUntil([&] { return steps++ > 0; });
}

void ChainOfferController::DebugClaimUntilPaidStep() {
    DebugClaimUntil([this] { return GetCurrentStep()->IsPaid(); });
}

void ChainOfferController::DebugClaimUntilMilestone() {
    if (activeConfig && !activeConfig->useEventTokens) return Warn("[Debug] Config doesn't use event tokens.");
    const int tier = progress.tokenTierIndex;
    DebugClaimUntil([=, this] { return progress.tokenTierIndex > tier || progress.tokenTierRewardClaimed; });
}

void ChainOfferController::DebugClaimUntil(const std::function<bool()>& isReached) {
    if (!StepToTake("[Debug] Cannot claim")) return;
    for (int i = 0; i < mostStepsAtOnce && GetCurrentStep() && !isReached(); ++i) {
        const Step& step = *GetCurrentStep();
        step.GrantRewards(false);
        CollectTokens(step.tokenRewardAmount);
        CompleteCurrentStep();
    }
    DebugGrantAllPendingTokenRewards();
    OnChainOfferUpdated();
}

void ChainOfferController::DebugGrantAllPendingTokenRewards() {
    for (const auto& reward : std::exchange(progress.pendingTokenRewards, {}))
        Reward{reward.type, reward.amount, reward.chestType}.GrantReward(false);
    Save();
}

void ChainOfferController::DebugOpenPopup() {
    if (!IsChainActive()) DebugStartChain();
    if (auto window = ChainOfferPopUp::Instance()) return window->Open();
    Warn("There is no window to open.");
}
