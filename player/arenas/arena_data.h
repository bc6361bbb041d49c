#pragma once
#include <array>
#include <vector>

#include "core/known_things.h"
#include "engine/data/record.h"
#include "player/purse/reward.h"

// One reward on the track of an arena. Tracks hand out chests, gems, wood and card pieces.
struct ArenaReward {
    RewardType rewardType = RewardType::None;
    Chests::ChestType chestType = Chests::ChestType::Bronze;
    int gems = 0;
    int wood = 0;
    int cardUnitId = 0;  // place of the unit in the catalogue
    int cardPieces = 0;

    // Of a track in this arena.
    Reward In(int arena) const;

    static void Fields(auto& field) {
        using R = ArenaReward;
        field("rewardType", &R::rewardType, Except(RewardType::None, RewardType::Coin, RewardType::WildCards));
        field("chestType", &R::chestType)("gems", &R::gems)("wood", &R::wood);
        field("cardUnitId", &R::cardUnitId, Known::UnitNumber)("cardPieces", &R::cardPieces);
    }
};

// One stage of the way up: the trophies it spans, the rewards along them, and what a battle
// in it pays. Trophies count from the very first one, not from the start of the arena.
struct ArenaData {
    static constexpr int openEnd = -1;
    static constexpr std::array PatternA_5{25, 100, 150, 200, 250};
    static constexpr std::array PatternB_5{40, 140, 205, 270, 335};

    int arenaIndex = 0;  // the same as its place in the list of arenas
    int trophiesRequired = 0;
    int maxTrophies = 0;  // completes the arena; openEnd: the last one
    int gainPerIndex = 0;
    int rewardsPerArena = 0;
    int win_coins = 0, win_wood = 0, loss_coins = 0, loss_wood = 0;
    int newEconomy_win_coins = 0, newEconomy_win_wood = 0, newEconomy_loss_coins = 0, newEconomy_loss_wood = 0;
    std::vector<ArenaReward> rewards, newEconomy_rewards;

    // The trophies at which a reward is earned.
    int GetRewardThreshold(int rewardIndex) const;
    std::vector<int> GetAllRewardThresholds() const;
    // How far along the arena each threshold lies, from 0 to 1.
    std::vector<float> GetAllRewardProgressPoints() const;
    // Rewards are told apart by their address.
    const std::vector<ArenaReward>& GetRewards() const;
    int GetCoinsReward(bool hasWon) const;
    int GetWoodReward(bool hasWon) const;

    static void Fields(auto& field) {
        using A = ArenaData;
        field("arenaIndex", &A::arenaIndex)("trophiesRequired", &A::trophiesRequired)("maxTrophies", &A::maxTrophies);
        field("gainPerIndex", &A::gainPerIndex)("rewardsPerArena", &A::rewardsPerArena);
        field("win_coins", &A::win_coins)("win_wood", &A::win_wood);
        field("loss_coins", &A::loss_coins)("loss_wood", &A::loss_wood);
        field("newEconomy_win_coins", &A::newEconomy_win_coins)("newEconomy_win_wood", &A::newEconomy_win_wood);
        field("newEconomy_loss_coins", &A::newEconomy_loss_coins)("newEconomy_loss_wood", &A::newEconomy_loss_wood);
        field("rewards", &A::rewards)("newEconomy_rewards", &A::newEconomy_rewards);
    }

private:
    std::vector<int> GetHardcodedForFirstTwoArenas() const;
    const std::array<int, 5>& SelectPatternForThisArena() const;
    int SafeThresholdEffective(int raw) const;
};
