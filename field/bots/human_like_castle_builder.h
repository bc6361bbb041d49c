#pragma once
#include "engine/object/ref.h"
#include "field/bots/human_like_bot_profile.h"

class SceneObject;
struct UnitData;

namespace Ravelok::HumanLikeBots {

// Builds the castle of an opponent that feels like a person: like the player's own, but by
// another hand. A grid holds the levels of blocks, row by row from the ground up.
class HumanLikeCastleBuilder {
public:
    using Grid = HumanLikeBotProfile::Grid;

    // Also kept in the profile.
    static Grid BuildCastle(HumanLikeBotProfile& profile);
    static int CountBlocksInGrid(const Grid& grid);

    // The player's castle, as it is saved.
    static Grid GetPlayerCastleGrid();
    static int GetPlayerSpecialWidth();
    static int GetPlayerTotalBlocks();
    static std::vector<int> GetPlayerUpgradeLevels();

    // Puts units and places in an order in which each unit stands where it likes to: strong
    // opponents keep them far from the player, weak ones in front.
    static void SortSpawnPointsForHumanLikeBot(std::vector<Ref<SceneObject>>& spawnPoints,
                                               std::vector<Ref<UnitData>>& unitsToSpawn,
                                               const HumanLikeBotProfile& profile);

    static float GetPurchaseBoostArenaScale(int arenaIndex);
};

}  // namespace Ravelok::HumanLikeBots
