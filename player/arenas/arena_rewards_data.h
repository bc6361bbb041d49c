#pragma once
#include <vector>

#include "core/known_things.h"
#include "player/cards/chest_type.h"

// Which chests the wins of a day pay, arena by arena: Assets<ArenaRewardsData>::Load("config/daily_wins").
// Whoever asks beyond the end of a list begins anew at its start.
struct ArenaRewardsData {
    struct ArenaRewardSequence {
        std::vector<Chests::ChestType> sequenceRewards;

        Chests::ChestType GetRewardForIndex(int index) const;
        static void Fields(auto& field) { field("sequenceRewards", &ArenaRewardSequence::sequenceRewards); }
    };
    struct ArenaRewardSet {
        int arena = 0;
        std::vector<ArenaRewardSequence> rewardSequences;  // one for each round of a day

        const ArenaRewardSequence* GetRewardSequenceForIndex(int index) const;
        static void Fields(auto& field) {
            field("arena", &ArenaRewardSet::arena, Known::Arena)("rewardSequences", &ArenaRewardSet::rewardSequences);
        }
    };
    std::vector<ArenaRewardSet> arenaRewards;

    const ArenaRewardSet* GetArenaRewardSetForArena(int arenaIndex) const;
    static void Fields(auto& field) { field("arenaRewards", &ArenaRewardsData::arenaRewards); }
};
