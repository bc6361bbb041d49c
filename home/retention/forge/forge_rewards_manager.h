#pragma once
#include <memory>
#include <vector>

#include "engine/object/component.h"
#include "home/retention/forge/forge_rewards_data.h"

class ForgeController;
struct HelperItemSO;
struct WheelData;

// Knows how much each level of the forge gives, and counts stored experience into levels. It
// sits beside the ForgeController, which grants what was counted.
class ForgeRewardsManager : public Component {
public:
    using Helpers = std::vector<std::shared_ptr<HelperItemSO>>;
    using Wheels = std::vector<std::shared_ptr<WheelData>>;

    // All that one count has earned.
    struct LevelUpCache {
        std::vector<int> coinRewards, woodRewards, gemRewards;
        std::vector<Chests::ChestType> chestRewards;
        Helpers unlockedHelpers;
        Wheels unlockedWheels;
        int newTotalAccumulatedExp = 0;

        bool AnyUnlocks() const { return !unlockedHelpers.empty() || !unlockedWheels.empty() || !chestRewards.empty(); }
    };

    std::vector<ForgeRewardsData> forgeRewardsDatas;  // by rising thresholds; from config/forge
    std::shared_ptr<LevelUpCache> LastSimulation;     // none before the first count of the scene

    const ForgeRewardsData& GetRewardsDataBasedOnLevelThreshold(int level) const;
    int GetChestRangeStart(int level) const;
    Chests::ChestType GetChestRewardBasedOnLevel(int level, bool passReward) const;
    int GetGemRewardBasedOnLevel(int level, bool multiplyX2) const;
    int GetCoinOrWoodRewardBasedOnLevel(int level, ForgeRewardType forgeRewardType, bool multiplyReward) const;
    static Helpers GetHelpersForLevel(int targetLevel);
    static Wheels GetWheelsForLevel(int targetLevel);

    // Counts quests and the pass's bank as well, so CollectRewardsFromManager must follow.
    std::shared_ptr<LevelUpCache> SimulateStoredExpRewards(int storedExp);

private:
    void ReachLevel(ForgeController& forge, int level, LevelUpCache& cache) const;
};
