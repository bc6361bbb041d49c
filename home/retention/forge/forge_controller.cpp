#include "home/retention/forge/forge_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/data/assets.h"
#include "engine/draw/sprite.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cashier.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/forge/forge_rewards_manager.h"
#include "home/retention/forge/scrollable_forge_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/catalogue/helper_item_so.h"
#include "player/catalogue/wheel_data.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "ui/panel_controller.h"

using enum ForgeRewardType;

namespace {

constexpr int mostExp = 9999;  // far more than there is to improve

}  // namespace

struct ForgeController::Config {
    int baseExpNeeded = 1, expIncrease = 0, increaseStep = 1, maxExpNeeded = 1;
    std::vector<ForgeRewardsData> rewards;

    static void Fields(auto& field) {
        field("baseExpNeeded", &Config::baseExpNeeded)("expIncrease", &Config::expIncrease);
        field("increaseStep", &Config::increaseStep)("maxExpNeeded", &Config::maxExpNeeded);
        field("rewards", &Config::rewards);
    }
    void Check() const { OwnFiles::ExpectSome(rewards, "rewards"); }
};

void ForgeController::OnInitialized() {
    auto manager = Get<ForgeRewardsManager>();
    if (!manager) manager = Object()->Add<ForgeRewardsManager>();
    if (auto config = Assets<Config>::Load("config/forge")) {
        if (!baseExpNeeded) {
            baseExpNeeded = config->baseExpNeeded;
            expIncrease = config->expIncrease;
            increaseStep = config->increaseStep;
            maxExpNeeded = config->maxExpNeeded;
        }
        if (manager->forgeRewardsDatas.empty()) manager->forgeRewardsDatas = config->rewards;
    }
    LoadFromSave();
    TellLevel();
    if (auto utilities = UtilitiesController::Instance()) utilities->UnlockNewlyAddedUtilities(GetCurrentLevel());
}

void ForgeController::TellLevel() const {
    if (auto utilities = UtilitiesController::Instance()) utilities->reachedForgeLevel = GetCurrentLevel();
}

void ForgeController::LoadFromSave() {
    if (auto save = SaveController::Instance()) _forgeData = save->Load<ForgeData::SaveData>("Progress", false);
    for (int* exp : {&_forgeData.accumulatedExp, &_forgeData.storedExp}) *exp = std::clamp(*exp, 0, mostExp);
    LoadBank();
}

void ForgeController::SaveProgress() const {
    if (auto save = SaveController::Instance()) save->Save("Progress", false, _forgeData);
}

void ForgeController::StoreExp() {
    _forgeData.StoreExp();
    SaveProgress();
    if (auto pass = ForgePassController::Instance())
        pass->UpdateForgePassLastDRForgeLevel(GetLevelFromExp(_forgeData.accumulatedExp + _forgeData.storedExp));
}

// The way up.

int ForgeController::GetExpForNextLevel(int level) const {
    // Numbers that nobody can have meant must not keep the game busy for ever.
    return std::max(std::min(baseExpNeeded + expIncrease * (level / std::max(increaseStep, 1)), maxExpNeeded), 1);
}

int ForgeController::GetLevelFromExp(int exp) const {
    int level = 0;
    for (int cost = GetExpForNextLevel(0); exp >= cost; cost = GetExpForNextLevel(++level)) exp -= cost;
    return level;
}

int ForgeController::GetTotalExpForLevel(int targetLevel) const {
    int total = 0;
    for (int level = 0; level < targetLevel; ++level) total += GetExpForNextLevel(level);
    return total;
}

int ForgeController::GetExtraExp(int accumulatedExp) const {
    return accumulatedExp - GetTotalExpForLevel(GetLevelFromExp(accumulatedExp));
}

int ForgeController::GetMissingExp(int accumulatedExp) const {
    return GetExpForNextLevel(GetLevelFromExp(accumulatedExp)) - GetExtraExp(accumulatedExp);
}

float ForgeController::GetProgressToNextLevel(int accumulatedExp) const {
    return float(GetExtraExp(accumulatedExp)) / float(GetExpForNextLevel(GetLevelFromExp(accumulatedExp)));
}

// What a level gives.

ForgeRewardType ForgeController::GetRewardTypeForLevel(int targetLevel) const {
    if (!ForgeRewardsManager::GetHelpersForLevel(targetLevel).empty()) return HelperItem;
    if (!ForgeRewardsManager::GetWheelsForLevel(targetLevel).empty()) return Wheel;
    if (targetLevel % std::max(chestRewardStep, 1) == 0) return Chest;
    if (targetLevel % std::max(gemRewardStep, 1) == 0) return Gem;
    return targetLevel % 2 ? Wood : Coin;
}

bool ForgeController::IsUnlockLevel(int level) const {
    ForgeRewardType type = GetRewardTypeForLevel(level);
    return type == HelperItem || type == Wheel;
}

int ForgeController::GetRewardAmountForLevel(int targetLevel, bool ignorePassMultiplier) const {
    ForgeRewardType type = GetRewardTypeForLevel(targetLevel);
    if (type == HelperItem || type == Wheel) return 0;
    if (type == Chest) return 1;
    auto pass = ForgePassController::Instance();
    bool multiplies = !ignorePassMultiplier && pass && pass->IsEligibleForPassReward(targetLevel);
    auto manager = Get<ForgeRewardsManager>();
    return type == Gem ? manager->GetGemRewardBasedOnLevel(targetLevel, multiplies)
                       : manager->GetCoinOrWoodRewardBasedOnLevel(targetLevel, type, multiplies);
}

int ForgeController::GetPassRewardAmountForLevel(int targetLevel) const {
    return BonusOfLevel(targetLevel).rewardAmount;
}

ForgeClaimedRewardsData ForgeController::BonusOfLevel(int level) const {
    auto manager = Get<ForgeRewardsManager>();
    ForgeRewardType type = GetRewardTypeForLevel(level);
    switch (type) {
        case Coin:
        case Wood:
            return {type, manager->GetCoinOrWoodRewardBasedOnLevel(level, type, true) -
                              manager->GetCoinOrWoodRewardBasedOnLevel(level, type, false)};
        case Gem:
            return {type,
                    manager->GetGemRewardBasedOnLevel(level, true) - manager->GetGemRewardBasedOnLevel(level, false)};
        case Chest: {
            return {type, 1, manager->GetChestRewardBasedOnLevel(level, true), CurrentArena()};
        }
        case None:
        case HelperItem:
        case Wheel:
            break;
    }
    return {type};
}

std::shared_ptr<const Sprite> ForgeController::GetRewardSpriteForLevel(int targetLevel, bool passReward) const {
    for (const auto& helper : ForgeRewardsManager::GetHelpersForLevel(targetLevel))
        if (helper->sprite) return helper->sprite;
    for (const auto& wheel : ForgeRewardsManager::GetWheelsForLevel(targetLevel))
        if (wheel->icon) return wheel->icon;
    int more = passReward ? 1 : 0;
    const auto heap = [&](CurrencyType type, int index) -> std::shared_ptr<const Sprite> {
        auto currencies = CurrencyController::Instance();
        auto visual = currencies ? currencies->GetCurrencyVisualData(type) : nullptr;
        return visual ? visual->GetSprite(index + more) : nullptr;
    };
    switch (GetRewardTypeForLevel(targetLevel)) {
        case Chest:
            if (auto chests = ChestController::Instance())
                return chests
                    ->GetChestData(Get<ForgeRewardsManager>()->GetChestRewardBasedOnLevel(targetLevel, passReward))
                    ->chestClosed;
            return nullptr;
        case Gem:
            return heap(CurrencyType::Gems, 3);
        default:
            return targetLevel % 2 ? heap(CurrencyType::Wood, 4) : heap(CurrencyType::Coin, 5);
    }
}

int ForgeController::HighestUnlockLevel() const {
    auto utilities = UtilitiesController::Instance();
    return utilities ? utilities->highestForgeUnlockLevel : 0;
}

void ForgeController::GetNextUnlockReward(int currentLevel, int& rewardLevel, ForgeRewardType& rewardType,
                                          std::shared_ptr<const Sprite>& rewardSprite) const {
    int last = HighestUnlockLevel();
    rewardLevel = currentLevel;
    while (!IsUnlockLevel(rewardLevel) && ++rewardLevel <= last) {
    }
    rewardType = GetRewardTypeForLevel(rewardLevel);
    rewardSprite = GetRewardSpriteForLevel(rewardLevel, false);
}

int ForgeController::GetNeededExpForNextUnlock(int currentLevel) const {
    int last = HighestUnlockLevel(), level = std::max(currentLevel, 1) + 1;
    while (!IsUnlockLevel(level) && level - 1 <= last) ++level;
    return GetTotalExpForLevel(level);
}

void ForgeController::CollectRewardsFromManager() {
    auto found = Get<ForgeRewardsManager>()->LastSimulation;
    if (!found) return;
    auto pass = ForgePassController::Instance();
    bool hasPass = pass && pass->IsForgePassActive();
    const Cashier::Occasion levelUp{PlacementType::Forge_Reward, "Forge", !hasPass};
    for (int amount : found->coinRewards) Cashier::Hand({RewardType::Coin, amount}, levelUp);
    for (int amount : found->woodRewards) Cashier::Hand({RewardType::Wood, amount}, levelUp);
    for (int amount : found->gemRewards) Cashier::Hand({RewardType::Gem, amount}, levelUp);
    for (auto chest : found->chestRewards) Cashier::Hand(Reward::ChestOf(chest, CurrentArena()), levelUp);
    if (auto utilities = UtilitiesController::Instance()) {
        for (const auto& helper : found->unlockedHelpers) utilities->DiscoverHelperItem(helper->ID);
        for (const auto& wheel : found->unlockedWheels) utilities->DiscoverWheel(wheel->ID);
    }
    _forgeData = {found->newTotalAccumulatedExp, 0};
    TellLevel();
    SaveProgress();
    if (Ravelok::ForgeFeatures::GetConfig()->pastCollectableRewards != -1 || unclaimableRewardsSpans.empty()) return;
    if (hasPass)
        GrantAndClearUnclaimableSpanRewards();
    else
        MigrateUnclaimableSpansToCollected();
}

void ForgeController::OpenForgePanel(bool scrollToNextUnlock) {
    auto panels = PanelController::Instance();
    auto panel = PanelController::Find<ScrollableForgePanel>();
    if (!panel) return;
    panel->SetFocusIndex(scrollToNextUnlock ? GetNeededExpForNextUnlock(GetCurrentLevel()) : _forgeData.accumulatedExp);
    panels->OpenSinglePanel(panel);
}
