#pragma once
#include <vector>

#include "player/purse/reward.h"

// What a level of the forge gives. The numbers stand in saves.
enum class ForgeRewardType { None, Coin, Wood, HelperItem, Wheel, Gem, Chest };
constexpr ForgeRewardType LastNamed(ForgeRewardType) { return ForgeRewardType::Chest; }

// How the forge pass's share of a level stands.
enum class ForgePassRewardStatus { None, Claimed, Unclaimable, Claimable };

// One share of the pass that was earned without having the pass.
struct ForgeClaimedRewardsData {
    ForgeRewardType rewardType = ForgeRewardType::None;
    int rewardAmount = 0;
    Chests::ChestType chestType = Chests::ChestType::Bronze;
    int arenaIndex = 0;
    using SaveData = ForgeClaimedRewardsData;

    Reward What() const {
        switch (rewardType) {
            case ForgeRewardType::Coin:
                return {RewardType::Coin, rewardAmount};
            case ForgeRewardType::Wood:
                return {RewardType::Wood, rewardAmount};
            case ForgeRewardType::Gem:
                return {RewardType::Gem, rewardAmount};
            case ForgeRewardType::Chest:
                return Reward::ChestOf(chestType, arenaIndex);
            case ForgeRewardType::None:
            case ForgeRewardType::HelperItem:
            case ForgeRewardType::Wheel:
                break;
        }
        return {};
    }

    friend bool operator==(const ForgeClaimedRewardsData&, const ForgeClaimedRewardsData&) = default;
    static void Fields(auto& field) {
        using R = ForgeClaimedRewardsData;
        field("rewardType", &R::rewardType)("rewardAmount", &R::rewardAmount);
        field("chestType", &R::chestType)("arenaIndex", &R::arenaIndex);
    }
};

// Levels from the first to the last, both included.
struct LevelSpanSaveData {
    int start = 0, end = 0;

    bool Holds(int level) const { return start <= level && level <= end; }
    friend bool operator==(const LevelSpanSaveData&, const LevelSpanSaveData&) = default;
    static void Fields(auto& field) { field("start", &LevelSpanSaveData::start)("end", &LevelSpanSaveData::end); }
};
using LevelSpans = std::vector<LevelSpanSaveData>;
