#include "player/arenas/arena_data.h"

#include <algorithm>
#include <stdexcept>

#include "core/game_settings.h"
#include "engine/base/format.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/units_holder.h"

namespace {

bool UsesNewEconomy() { return Ravelok::EconomySettings::GetConfig()->useNewEconomyForFreeRewards; }

}  // namespace

Reward ArenaReward::In(int arena) const {
    switch (rewardType) {
        case RewardType::Chest:
            return Reward::ChestOf(chestType, arena);
        case RewardType::Gem:
            return {rewardType, gems};
        case RewardType::Wood:
            return {rewardType, wood};
        case RewardType::CardPieces:
            return {rewardType, cardPieces, UnitsHolder::Instance()->GetUnitDataByIndex(cardUnitId)->cardID};
        case RewardType::None:
        case RewardType::Coin:
        case RewardType::WildCards:
            break;
    }
    return {};
}

int ArenaData::SafeThresholdEffective(int raw) const {
    int threshold = std::max(raw, trophiesRequired + 1);
    return maxTrophies == openEnd ? threshold : std::min(threshold, maxTrophies - 1);
}

std::vector<int> ArenaData::GetHardcodedForFirstTwoArenas() const {
    std::vector<int> offsets;
    if (arenaIndex == 0) offsets = {50};
    if (arenaIndex == 1) offsets = {25, 100};
    if (arenaIndex == 1 && rewardsPerArena == 1) offsets.pop_back();
    for (int& offset : offsets) offset = SafeThresholdEffective(trophiesRequired + offset);
    return offsets;
}

const std::array<int, 5>& ArenaData::SelectPatternForThisArena() const {
    return arenaIndex > 13 || trophiesRequired >= 3600 ? PatternB_5 : PatternA_5;
}

int ArenaData::GetRewardThreshold(int rewardIndex) const {
    if (rewardsPerArena <= 0) return trophiesRequired;
    if (rewardIndex < 0 || rewardIndex >= rewardsPerArena)
        throw std::out_of_range(Format("rewardIndex: Must be 0..{0}", rewardsPerArena - 1));

    // Rewards beyond the last threshold share it.
    std::vector<int> first = GetHardcodedForFirstTwoArenas();
    if (!first.empty()) return first[std::min(size_t(rewardIndex), first.size() - 1)];
    auto& pattern = SelectPatternForThisArena();
    return SafeThresholdEffective(trophiesRequired + pattern[std::min(size_t(rewardIndex), pattern.size() - 1)]);
}

std::vector<int> ArenaData::GetAllRewardThresholds() const {
    std::vector<int> thresholds;
    for (int i = 0; i < rewardsPerArena; ++i) thresholds.push_back(GetRewardThreshold(i));
    return thresholds;
}

std::vector<float> ArenaData::GetAllRewardProgressPoints() const {
    std::vector<float> points;
    if (arenaIndex >= int(SOHolder::Instance()->GetArenas().size())) return points;  // not on the map
    int span = std::max(maxTrophies - trophiesRequired, 1);
    for (int threshold : GetAllRewardThresholds()) points.push_back(float(threshold - trophiesRequired) / float(span));
    return points;
}

const std::vector<ArenaReward>& ArenaData::GetRewards() const {
    return UsesNewEconomy() && !newEconomy_rewards.empty() ? newEconomy_rewards : rewards;
}

int ArenaData::GetCoinsReward(bool hasWon) const {
    if (UsesNewEconomy()) return hasWon ? newEconomy_win_coins : newEconomy_loss_coins;
    return hasWon ? win_coins : loss_coins;
}

int ArenaData::GetWoodReward(bool hasWon) const {
    if (UsesNewEconomy()) return hasWon ? newEconomy_win_wood : newEconomy_loss_wood;
    return hasWon ? win_wood : loss_wood;
}
