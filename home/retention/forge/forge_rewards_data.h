#pragma once
#include <utility>
#include <vector>

#include "home/retention/forge/forge_rewards.h"

// What the levels below a threshold give.
struct ForgeRewardsData {
    int levelThreshold = 0;
    int wood_base = 0, wood_bonus = 0;  // the bonus counts once for each level
    int coins_base = 0, coins_bonus = 0;
    int gems_base = 0;
    std::vector<Chests::ChestType> chestSequence;

    static void Fields(auto& field) {
        using R = ForgeRewardsData;
        field("levelThreshold", &R::levelThreshold)("wood_base", &R::wood_base)("wood_bonus", &R::wood_bonus);
        field("coins_base", &R::coins_base)("coins_bonus", &R::coins_bonus)("gems_base", &R::gems_base);
        field("chestSequence", &R::chestSequence);
    }

    // Base and bonus.
    std::pair<int, int> GetCurrencyBaseAndBonus(ForgeRewardType rewardType) const {
        return rewardType == ForgeRewardType::Coin ? std::pair(coins_base, coins_bonus)
                                                   : std::pair(wood_base, wood_bonus);
    }
    Chests::ChestType GetChestTypeAsReward(int forgeLevel, int rangeStart, bool /*passReward*/) const {
        if (chestSequence.empty()) return Chests::ChestType::Bronze;
        return chestSequence.at(size_t(ChestSeqIndex(forgeLevel, rangeStart)));
    }
    // Every third level is the next in the sequence, from the first one within the range on.
    int ChestSeqIndex(int ms, int start) const {
        int first = (start + 2) / 3 * 3;
        return ms < first ? 0 : (ms - first) / 3 % int(chestSequence.size());
    }
};
