#include "home/store/chain_offer/chain_offer_controller.h"

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/base/log.h"
#include "home/store/events/arena_reward_scaler.h"
#include "home/store/events/monetization_event_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/reports/analytics_controller.h"
#include "sdk/payments/iap.h"
#include "ui/loading_panel.h"

using namespace ChainOffer;
using MonetizationEvents::ArenaRewardScaler;
using MonetizationEvents::MonetizationEventController;

namespace {

constexpr const char *progressKey = "ChainOfferProgress", *cooldownsKey = "ChainOfferCooldowns",
                     *startsKey = "ChainOfferEventAnalytics";
constexpr int tiersAtOnce = 10;  // that one gift of tokens can fill

void Warn(const std::string& text) { Log::Warning("[ChainOffer] " + text); }

DateTime Now() { return MonetizationEventController::GetCurrentTime(); }

std::optional<DateTime> EndInCalendar() {
    auto events = MonetizationEventController::Instance();
    return events ? events->GetGlobalScheduleEndTime() : std::nullopt;
}

}  // namespace

void ChainOfferController::OnInitialized() {
    if (availableConfigs.empty()) availableConfigs = LoadChainOffers();
    LoadSaveData();
    if (!activeConfig) activeConfig = FindConfig(progress.chainId);
    CheckExpiration();
}

void ChainOfferController::LoadSaveData() {
    auto save = SaveController::Instance();
    progress = save->Load<ChainOfferData>(progressKey, false);
    cooldowns = save->Load<decltype(cooldowns)>(cooldownsKey, false);
    eventAnalytics = save->Load<decltype(eventAnalytics)>(startsKey, false);
    if (progress.chainId.empty() || progress.hasRewardScalingArenaSnapshot) return;
    progress.rewardScalingArenaIndex = GetCurrentArenaIndexForRewardScaling();
    progress.hasRewardScalingArenaSnapshot = true;
    Save();
}

void ChainOfferController::Save() const {
    auto save = SaveController::Instance();
    save->Save(progressKey, false, progress);
    save->Save(cooldownsKey, false, cooldowns);
    save->Save(startsKey, false, eventAnalytics);
}

// Which chain.

ChainOfferController::Config ChainOfferController::FindConfig(const std::string& eventId) const {
    if (activeConfig && activeConfig->eventId == eventId) return activeConfig;
    const auto found = std::ranges::find_if(availableConfigs,
                                            [&](const Config& config) { return config && config->eventId == eventId; });
    return found == availableConfigs.end() ? nullptr : *found;
}

bool ChainOfferController::SwitchToConfig(const std::string& eventId) {
    if (auto config = FindConfig(eventId)) return SwitchToConfig(std::move(config));
    Warn("Config with eventId '" + eventId + "' not found in availableConfigs.");
    return false;
}

bool ChainOfferController::SwitchToConfig(Config config) {
    if (!config) {
        Warn("Cannot switch to null config.");
        return false;
    }
    if (config == activeConfig) return true;
    if (IsChainActive()) EndChain(false);
    activeConfig = std::move(config);
    LoadSaveData();
    Log::Info("[ChainOffer] Switched to config: " + activeConfig->eventId);
    return true;
}

// Start and end.

bool ChainOfferController::HasProgress() const {
    return activeConfig && !progress.chainId.empty() && progress.chainId == activeConfig->eventId;
}

bool ChainOfferController::IsChainActive() {
    CheckExpiration();
    return HasProgress() && progress.IsActive(Now());
}

void ChainOfferController::CheckExpiration() {
    if (HasProgress() && progress.HasExpired(Now())) EndChain(false);
}

bool ChainOfferController::MeetsUnlockConditions(const ChainOfferConfigSO& config) {
    auto game = GameController::Instance();
    const int arena = CurrentArena();
    return game && arena >= Ravelok::MonetizationEventsConfig::GetConfig()->unlockAtArenaIndex &&
           game->GetWins() >= config.minWins;
}

bool ChainOfferController::CanStartChain() {
    if (!activeConfig || IsChainActive()) return false;
    // The calendar knows best when a chain may come again.
    if (!EndInCalendar() && IsOnCooldown(activeConfig->eventId)) return false;
    return MeetsUnlockConditions(*activeConfig);
}

void ChainOfferController::StartChain() {
    if (!CanStartChain()) return Warn("Cannot start chain offer - conditions not met.");
    const std::string& id = activeConfig->eventId;
    const DateTime now = Now();
    const DateTime end = EndInCalendar().value_or(now + activeConfig->GetDuration());
    if (HasProgress() && !progress.isExpired && progress.EndTime() == end) {
        // The clock was set back to before its start: nothing can be had twice.
        progress.startTimeTicks = now.Ticks();
        Save();
    } else {
        // Milestones of the last chain that the player didn't come back for.
        for (const auto& reward : progress.pendingTokenRewards)
            Reward{reward.type, reward.amount, reward.chestType}.GrantReward(false, false);
        progress = ChainOfferData(id, now, end, GetCurrentArenaIndexForRewardScaling());
        const int starts = CountStart();
        Save();
        if (auto reports = AnalyticsController::Instance()) reports->TrackChainRewardStart(id, starts);
    }
    OnChainOfferStarted();
}

void ChainOfferController::EndChain(bool completed) {
    if (!HasProgress() || progress.isCompleted || progress.isExpired) return;
    progress.isCompleted = completed;
    progress.isExpired = !completed;
    const std::string id = progress.chainId;
    const DateTime now = Now(), cooldownEnd = now + activeConfig->GetCooldown();
    std::erase_if(cooldowns, [&](const auto& cooldown) { return cooldown.chainId == id; });
    cooldowns.push_back({id, cooldownEnd.Ticks()});
    Save();
    if (auto reports = AnalyticsController::Instance())
        reports->TrackChainRewardEnd(id, GetNbrEvent(id), GetPaidStepsClaimed(), progress.entryCount,
                                     (now - progress.StartTime()).Days());
    OnChainOfferEnded();
}

int ChainOfferController::CountStart() {
    const std::string& id = activeConfig->eventId;
    auto found = std::ranges::find(eventAnalytics, id, &ChainOfferEventAnalytics::eventId);
    if (found == eventAnalytics.end()) found = eventAnalytics.insert(found, {id});
    return ++found->totalStarts;
}

int ChainOfferController::GetNbrEvent(const std::string& eventId) const {
    const auto found = std::ranges::find(eventAnalytics, eventId, &ChainOfferEventAnalytics::eventId);
    return found == eventAnalytics.end() ? 0 : found->totalStarts;
}

bool ChainOfferController::IsOnCooldown(const std::string& chainId) const {
    const auto found = std::ranges::find(cooldowns, chainId, &ChainOfferCooldownData::chainId);
    return found != cooldowns.end() && found->IsOnCooldown(Now());
}

void ChainOfferController::ClearCooldown(const std::string& chainId) {
    std::erase_if(cooldowns, [&](const auto& cooldown) { return cooldown.chainId == chainId; });
    Save();
}

void ChainOfferController::IncrementEntryCount() {
    if (!IsChainActive()) return;
    ++progress.entryCount;
    Save();
}

TimeSpan ChainOfferController::GetRemainingTime() {
    return IsChainActive() ? progress.GetRemainingTime(Now()) : TimeSpan();
}

int ChainOfferController::GetRewardScalingArenaIndex() const {
    return progress.hasRewardScalingArenaSnapshot ? progress.rewardScalingArenaIndex
                                                  : GetCurrentArenaIndexForRewardScaling();
}

int ChainOfferController::GetCurrentArenaIndexForRewardScaling() {
    if (const auto arena = ArenaRewardScaler::GetDebugArenaOverride()) return *arena;
    return CurrentArena();
}

// Steps.

const ChainOfferController::Step* ChainOfferController::GetCurrentStep() {
    return IsChainActive() ? GetStep(progress.currentStepIndex) : nullptr;
}

int ChainOfferController::GetPaidStepsClaimed() const {
    return int(std::ranges::count_if(progress.claimedStepIndices, [this](int index) {
        const Step* step = GetStep(index);
        return step && step->IsPaid();
    }));
}

const ChainOfferController::Step* ChainOfferController::StepToTake(const std::string& refusal) {
    const Step* step = GetCurrentStep();
    if (!step) Warn(refusal + (IsChainActive() ? " - no current step." : " - chain not active."));
    return step;
}

const ChainOfferController::Step* ChainOfferController::StepToClaim() {
    const Step* step = StepToTake("Cannot claim");
    if (!step || step->IsFree()) return step;
    Warn("Cannot claim FREE - current step is PAID.");
    return nullptr;
}

const ChainOfferController::Step* ChainOfferController::StepToBuy(const std::string& tag) {
    const Step* step = StepToTake(tag + " Cannot purchase");
    if (!step || step->IsPaid()) return step;
    Warn(tag + " Current step is FREE, not PAID.");
    return nullptr;
}

std::optional<ChainOfferController::Reward> ChainOfferController::Grant(const Step& step, bool deferChest) {
    std::optional<Reward> deferred;
    if (!deferChest) {
        step.GrantRewards();
        return deferred;
    }
    for (size_t i = 0; i < std::min(step.rewards.size(), ChainOfferStepData::RewardsThatCount); ++i) {
        const Reward& reward = step.rewards[i];
        if (reward.type == ChainOfferRewardType::Chest && !deferred)
            deferred = reward;
        else
            reward.GrantReward(false, step.IsFree());
    }
    return deferred;
}

std::optional<ChainOfferController::Reward> ChainOfferController::Take(const Step& step, bool deferChest) {
    auto deferred = Grant(step, deferChest);
    CollectTokens(step.tokenRewardAmount);
    CompleteCurrentStep();
    return deferred;
}

bool ChainOfferController::ClaimFreeStep() {
    const Step* step = StepToClaim();
    if (step) Take(*step, false);
    return step;
}

bool ChainOfferController::ClaimFreeStepDeferChest(std::optional<Reward>& deferredChest) {
    const Step* step = StepToClaim();
    deferredChest = step ? Take(*step, true) : std::nullopt;
    return step;
}

void ChainOfferController::CompleteCurrentStep() {
    if (!GetCurrentStep()) return Save();
    progress.MarkStepClaimed(progress.currentStepIndex);
    ++progress.currentStepIndex;
    if (progress.currentStepIndex < GetTotalSteps())
        Save();
    else
        EndChain(true);
    OnStepClaimed();
    OnChainOfferUpdated();
}

void ChainOfferController::PurchasePaidStep(OnStepDone onComplete, bool deferChest) {
    const Step* step = StepToBuy("[IAP]");
    if (step && !step->iapItemData) Warn("[IAP] Current step has no IAPItemDataSO assigned.");
    if (!step || !step->iapItemData) return onComplete(false, std::nullopt);

    const Purchase purchase{{activeConfig, step}, progress, deferChest};
    const std::string rewards = step->GetRewardsSummary();
    step->iapItemData->Purchase([purchase, rewards, onComplete](bool isPaid) {
        if (!isPaid) return onComplete(false, std::nullopt);
        const auto deferred = Instance()->Finish(purchase);  // the scene may have begun anew meanwhile
        if (auto reports = AnalyticsController::Instance())
            reports->TrackChainOfferIAPPurchase(purchase.run.chainId, purchase.run.currentStepIndex,
                                                purchase.step->iapItemData->productID, rewards);
        onComplete(true, deferred);
    });
}

// What was paid is handed over, whatever has become of the chain. Only the step that was bought
// counts as taken.
std::optional<ChainOfferController::Reward> ChainOfferController::Finish(const Purchase& purchase) {
    const ChainOfferData& run = purchase.run;
    const bool isSameStep = progress.chainId == run.chainId && progress.endTimeTicks == run.endTimeTicks &&
                            progress.currentStepIndex == run.currentStepIndex;
    return isSameStep ? Take(*purchase.step, purchase.deferChest) : Grant(*purchase.step, purchase.deferChest);
}

void ChainOfferController::TryRestorePurchasePaidStep(OnStepDone onComplete, bool deferChest) {
    using Mistvale::IAP::IAP;
    auto game = GameController::Instance();
    if (game->loadingPanel) game->loadingPanel->ShowLoading();
    IAP::LoadPaidOrders([onComplete, deferChest] {
        auto game = GameController::Instance();
        auto chain = Instance();
        if (!game || !chain) return onComplete(false, std::nullopt);  // the order waits for another scene
        const Step* step = chain->GetCurrentStep();
        const auto& orders = IAP::PaidOrders();
        const auto paid = std::ranges::find_if(orders, [step](const auto& order) {
            return step && step->iapItemData && step->iapItemData->productID == order.productId;
        });
        if (paid == orders.end()) {
            onComplete(false, std::nullopt);
            game->ShowTip("<color=#DD181B>抱歉！",
                          IAP::ArePaidOrdersKnown() ? "当前奖励未查询到异常订单" : "redeem_offline");
        } else {
            Log::Info("有订单需要恢复");
            const auto order = *paid;
            const auto deferred = chain->Take(*step, deferChest);
            IAP::CompleteOrder(order);
            onComplete(true, deferred);
        }
        if (game->loadingPanel) game->loadingPanel->HideLoading();
    });
}

void ChainOfferController::Restore(const std::string& productId) {
    const auto isPaid = [&](const Step& step) { return step.iapItemData && step.iapItemData->productID == productId; };
    std::optional<Reward> chest;
    if (const Step* current = GetCurrentStep(); current && isPaid(*current)) {
        chest = Take(*current, true);
    } else {
        // Several events sell it, and give about the same for it.
        for (const Config& config : availableConfigs) {
            const auto step = std::ranges::find_if(config->steps, isPaid);
            if (step == config->steps.end()) continue;
            chest = Grant(*step, true);
            break;
        }
    }
    if (chest) chest->GrantReward(false);
}

// The event's tokens.

int ChainOfferController::GetMaxEventTokens() const {
    return activeConfig ? activeConfig->GetTokensRequiredForTier(progress.tokenTierIndex) : 0;
}

void ChainOfferController::AddEventTokens(int amount) {
    if (amount <= 0) return;
    CollectTokens(amount);
    Save();
    OnChainOfferUpdated();
}

void ChainOfferController::CollectTokens(int amount) {
    for (int i = 0; i < tiersAtOnce && amount > 0; ++i) {
        const int required = GetMaxEventTokens();
        if (required <= 0) return;
        const int total = progress.eventTokensCollected + amount;
        progress.eventTokensCollected = progress.tokenTierRewardClaimed ? required : std::min(required, total);
        if (progress.tokenTierRewardClaimed || total < required) return;

        const Reward& reward = *activeConfig->GetTokenRewardForTier(progress.tokenTierIndex);
        progress.pendingTokenRewards.push_back({reward.type, reward.amount, reward.chestType});
        // The bar of the last tier stays full.
        progress.tokenTierRewardClaimed = progress.tokenTierIndex + 1 >= activeConfig->GetTokenTierCount();
        if (progress.tokenTierRewardClaimed) return;
        ++progress.tokenTierIndex;
        progress.eventTokensCollected = 0;
        amount = total - required;
    }
}

std::optional<ChainOfferRewardType> ChainOfferController::TryGrantNextPendingTokenReward() {
    if (!HasPendingTokenRewards()) return {};
    const ChainOfferPendingReward next = progress.pendingTokenRewards.front();
    progress.pendingTokenRewards.erase(progress.pendingTokenRewards.begin());
    Reward{next.type, next.amount, next.chestType}.GrantReward(true, false);
    Save();
    return next.type;
}
