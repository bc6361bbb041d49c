#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/date_time.h"
#include "home/store/chain_offer/chain_offer_config_so.h"

namespace ChainOffer {

// A milestone that was reached and waits to be handed over.
struct ChainOfferPendingReward {
    ChainOfferRewardType type = ChainOfferRewardType::Coins;
    int amount = 0;
    Chests::ChestType chestType = Chests::ChestType::Bronze;

    static void Fields(auto& field) {
        using R = ChainOfferPendingReward;
        field("type", &R::type)("amount", &R::amount)("chestType", &R::chestType);
    }
};

// How far the player has got in a chain, as the save document keeps it.
struct ChainOfferData {
    std::string chainId;  // the event; empty before the first one
    int currentStepIndex = 0;
    int64_t startTimeTicks = 0, endTimeTicks = 0;  // of the events' clock
    std::vector<int> claimedStepIndices;
    int eventTokensCollected = 0;  // towards the milestone of this tier
    int tokenTierIndex = 0;
    bool tokenTierRewardClaimed = false;                       // the last milestone was reached: the bar stays full
    std::vector<ChainOfferPendingReward> pendingTokenRewards;  // oldest first
    bool isCompleted = false;                                  // all steps were taken
    bool isExpired = false;                                    // it ended before that
    bool hasRewardScalingArenaSnapshot = false;
    int rewardScalingArenaIndex = 0;  // the arena in which it began
    int entryCount = 0;               // how often its window was opened

    ChainOfferData() = default;
    ChainOfferData(std::string chainId, DateTime start, DateTime end, int arenaIndex);

    DateTime StartTime() const { return DateTime(startTimeTicks); }
    DateTime EndTime() const { return DateTime(endTimeTicks); }
    int ClaimedStepsCount() const { return int(claimedStepIndices.size()); }
    bool IsStepClaimed(int index) const;
    void MarkStepClaimed(int index);
    float GetProgressPercent(int maxTokens) const;  // of the tier, from 0 to 1
    // A completed chain stays on until its time is over.
    bool IsActive(DateTime now) const { return !isExpired && StartTime() <= now && now < EndTime(); }
    bool HasExpired(DateTime now) const { return now >= EndTime(); }
    TimeSpan GetRemainingTime(DateTime now) const { return std::max(EndTime() - now, TimeSpan()); }

    static void Fields(auto& field) {
        using D = ChainOfferData;
        field("chainId", &D::chainId)("currentStepIndex", &D::currentStepIndex);
        field("startTimeTicks", &D::startTimeTicks)("endTimeTicks", &D::endTimeTicks);
        field("claimedStepIndices", &D::claimedStepIndices)("eventTokensCollected", &D::eventTokensCollected);
        field("tokenTierIndex", &D::tokenTierIndex)("tokenTierRewardClaimed", &D::tokenTierRewardClaimed);
        field("pendingTokenRewards", &D::pendingTokenRewards)("isCompleted", &D::isCompleted);
        field("isExpired", &D::isExpired)("hasRewardScalingArenaSnapshot", &D::hasRewardScalingArenaSnapshot);
        field("rewardScalingArenaIndex", &D::rewardScalingArenaIndex)("entryCount", &D::entryCount);
        field("StartTime", &D::StartTime)("EndTime", &D::EndTime)("ClaimedStepsCount", &D::ClaimedStepsCount);
    }
};

// When a chain may come again.
struct ChainOfferCooldownData {
    std::string chainId;
    int64_t cooldownEndTicks = 0;

    DateTime CooldownEnd() const { return DateTime(cooldownEndTicks); }
    bool IsOnCooldown(DateTime now) const { return now < CooldownEnd(); }

    static void Fields(auto& field) {
        using D = ChainOfferCooldownData;
        field("chainId", &D::chainId)("cooldownEndTicks", &D::cooldownEndTicks)("CooldownEnd", &D::CooldownEnd);
    }
};

// How often a chain has come.
struct ChainOfferEventAnalytics {
    std::string eventId;
    int totalStarts = 0;

    static void Fields(auto& field) {
        field("eventId", &ChainOfferEventAnalytics::eventId)("totalStarts", &ChainOfferEventAnalytics::totalStarts);
    }
};

}  // namespace ChainOffer
