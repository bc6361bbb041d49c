#include "home/retention/forge/forge_rewards_manager.h"

#include <algorithm>

#include "core/game_settings.h"
#include "engine/math/numbers.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "player/career/game_controller.h"
#include "player/catalogue/helper_item_so.h"
#include "player/catalogue/wheel_data.h"
#include "player/utilities/utilities_controller.h"

using enum ForgeRewardType;

namespace {

int WithPass(int amount) {
    return RoundToInt(Ravelok::ForgeFeatures::GetConfig()->passRewardMultiplier * float(amount));
}

template <class List>
List UnlockedAt(const List& all, int level) {
    List unlocked;
    std::ranges::copy_if(all, std::back_inserter(unlocked),
                         [&](const auto& item) { return item && item->unlocksAtForgeLevel == level; });
    return unlocked;
}

}  // namespace

const ForgeRewardsData& ForgeRewardsManager::GetRewardsDataBasedOnLevelThreshold(int level) const {
    for (const ForgeRewardsData& tier : forgeRewardsDatas)
        if (tier.levelThreshold > level) return tier;
    return forgeRewardsDatas.back();
}

int ForgeRewardsManager::GetChestRangeStart(int level) const {
    for (size_t i = 1; i < forgeRewardsDatas.size(); ++i)
        if (forgeRewardsDatas[i].levelThreshold > level && forgeRewardsDatas[i - 1].levelThreshold <= level)
            return forgeRewardsDatas[i - 1].levelThreshold;
    return 1;
}

Chests::ChestType ForgeRewardsManager::GetChestRewardBasedOnLevel(int level, bool) const {
    return GetRewardsDataBasedOnLevelThreshold(level).GetChestTypeAsReward(level, GetChestRangeStart(level), false);
}

int ForgeRewardsManager::GetGemRewardBasedOnLevel(int level, bool multiplyX2) const {
    int amount = GetRewardsDataBasedOnLevelThreshold(level).gems_base;
    return multiplyX2 ? WithPass(amount) : amount;
}

int ForgeRewardsManager::GetCoinOrWoodRewardBasedOnLevel(int level, ForgeRewardType forgeRewardType,
                                                         bool multiplyReward) const {
    auto [base, bonus] = GetRewardsDataBasedOnLevelThreshold(level).GetCurrencyBaseAndBonus(forgeRewardType);
    int amount = base + level * bonus;
    return multiplyReward ? WithPass(amount) : amount;
}

ForgeRewardsManager::Helpers ForgeRewardsManager::GetHelpersForLevel(int targetLevel) {
    auto utilities = UtilitiesController::Instance();
    return utilities ? UnlockedAt(utilities->helperItemsData, targetLevel) : Helpers();
}

ForgeRewardsManager::Wheels ForgeRewardsManager::GetWheelsForLevel(int targetLevel) {
    auto utilities = UtilitiesController::Instance();
    return utilities ? UnlockedAt(utilities->wheelsData, targetLevel) : Wheels();
}

std::shared_ptr<ForgeRewardsManager::LevelUpCache> ForgeRewardsManager::SimulateStoredExpRewards(int storedExp) {
    auto forge = Get<ForgeController>();
    int accumulated = forge->GetForgeSaveData().accumulatedExp, budget = std::max(storedExp, 0);
    auto cache = std::make_shared<LevelUpCache>();
    cache->newTotalAccumulatedExp = accumulated + budget;
    int level = forge->GetCurrentLevel();
    for (int cost = forge->GetMissingExp(accumulated); budget >= cost; cost = forge->GetExpForNextLevel(level)) {
        budget -= cost;
        ReachLevel(*forge, ++level, *cache);
    }
    return LastSimulation = cache;
}

void ForgeRewardsManager::ReachLevel(ForgeController& forge, int level, LevelUpCache& cache) const {
    QuestsProgressListener::ForgeLevelUp();
    auto pass = ForgePassController::Instance();
    bool hasPass = pass && pass->IsForgePassActive();
    forge.OnForgeLevelUpUpdateSpans(level, hasPass);
    if (auto game = GameController::Instance()) game->OnForgeLevelUp(hasPass ? "高级" : "普通", level);

    Helpers helpers = GetHelpersForLevel(level);
    Wheels wheels = GetWheelsForLevel(level);
    cache.unlockedHelpers.insert(cache.unlockedHelpers.end(), helpers.begin(), helpers.end());
    cache.unlockedWheels.insert(cache.unlockedWheels.end(), wheels.begin(), wheels.end());
    if (!helpers.empty() || !wheels.empty()) return;

    bool isEligible = pass && pass->IsEligibleForPassReward(level);
    ForgeRewardType type = forge.GetRewardTypeForLevel(level);
    const int amount = forge.GetRewardAmountForLevel(level, false);
    switch (type) {
        case Coin:
            cache.coinRewards.push_back(amount);
            break;
        case Wood:
            cache.woodRewards.push_back(amount);
            break;
        case Gem:
            cache.gemRewards.push_back(amount);
            break;
        case Chest:
            cache.chestRewards.insert(cache.chestRewards.end(), isEligible ? 2 : 1,
                                      GetChestRewardBasedOnLevel(level, false));
            break;
        case None:
        case HelperItem:
        case Wheel:
            break;
    }
    if (isEligible) return;
    ForgeClaimedRewardsData missed = forge.BonusOfLevel(level);
    forge.AddSavedForgeReward(type, missed.rewardAmount, missed.chestType, missed.arenaIndex);
    forge.AddPastPassReward(type, missed.rewardAmount, missed.chestType, missed.arenaIndex);
}
