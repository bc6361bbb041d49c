#pragma once
#include <memory>
#include <vector>

#include "field/castle/castle_grid.h"

namespace Ravelok::HumanLikeBots {
struct HumanLikeBotProfile;
}

// Grows a castle for the enemy that is about as large and as strong as the player's own. It follows a growing player
// slowly, so that a new block is an advantage for a while.
class EnemyCastle {
public:
    explicit EnemyCastle(const CastleGrid& player);

    const CastleGrid& Grid() const { return grid; }

    // Of the opponent of this match, if it feels like a person: it brings a castle of its own.
    static std::shared_ptr<Ravelok::HumanLikeBots::HumanLikeBotProfile> HumanLikeProfile();

    // From one list to the other; equal levels become one.
    static std::vector<int> BlendLists(const std::vector<int>& totalBlockIndexes,
                                       const std::vector<int>& castleUpgrades, float factor);
    // One of them by chance, shifted by as much as the opponent's strength says.
    static int GetWeightedRandom(const std::vector<int>& numbers);

private:
    void LimitBlocks();
    void LimitLevels();
    int DrawLevel(bool canBeBetter) const;
    void Grow(int playerWidth);
    static std::vector<CastleGrid::Cell> Weighted(std::vector<CastleGrid::Cell> cells, int playerWidth);

    CastleGrid grid;
    int blocks = 0;
    std::vector<int> levels;  // of the player's blocks, counted from 0; the enemy's are drawn from them
};
