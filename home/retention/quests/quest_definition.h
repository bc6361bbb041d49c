#pragma once
#include <string>
#include <vector>

#include "core/known_things.h"
#include "engine/data/record.h"
#include "player/purse/reward.h"

// What a quest counts. Saves know the numbers, so they stay.
enum class QuestType {
    DefeatUnit = 0,
    DestroyCastle,
    DealDamage,
    MakeDirectHit,
    OpenChest = 10,
    LevelUpUnit,
    UpgradeCastlePart,
    LevelUpForge,
    WatchRewardedVideo,
    StorePurchase,
    SpendGems,
    DefeatAllUnits = 20,
    WinWithSpecificUnit,
    DealWinningBlowWithUnit,
    ShootWithDifferentUnits,
    UnitAwardedMVP,
    MVPWithDifferentUnits,
    PickUpPowerup = 30,
    DuplicateProjectile,
    PlayBattle = 40,
    WinBattle,
    WinBattlesInARow
};
constexpr QuestType LastNamed(QuestType) { return QuestType::WinBattlesInARow; }

// Some quests name one unit that must do it, some count how many different units did.
inline bool NamesUnit(QuestType type) {
    using enum QuestType;
    return type == WinWithSpecificUnit || type == DealWinningBlowWithUnit || type == UnitAwardedMVP;
}
inline bool CountsUnits(QuestType type) {
    return type == QuestType::ShootWithDifferentUnits || type == QuestType::MVPWithDifferentUnits;
}

// Saves know the numbers.
enum class QuestDifficulty { Easy, Medium, Hard };
constexpr QuestDifficulty LastNamed(QuestDifficulty) { return QuestDifficulty::Hard; }

// How much a quest of one difficulty asks for, and what it pays in the first arena.
struct QuestGoalAndRewardEntry {
    QuestDifficulty difficulty = QuestDifficulty::Easy;
    int dailyGoal = 0;  // 0 in the first entry: not a quest for a day
    RewardType dailyRewardType = RewardType::None;
    int dailyRewardBase = 0;
    int weeklyGoal = 0;
    RewardType weeklyRewardType = RewardType::None;
    int weeklyRewardBase = 0;

    static void Fields(auto& field) {
        using E = QuestGoalAndRewardEntry;
        field("difficulty", &E::difficulty)("dailyGoal", &E::dailyGoal);
        field("dailyRewardType", &E::dailyRewardType, Except(RewardType::None));
        field("dailyRewardBase", &E::dailyRewardBase)("weeklyGoal", &E::weeklyGoal);
        field("weeklyRewardType", &E::weeklyRewardType, Except(RewardType::None));
        field("weeklyRewardBase", &E::weeklyRewardBase);
    }
};

// One kind of quest, as config/quests lists them.
struct QuestDefinition {
    std::string questId;
    QuestType questType = QuestType::DefeatUnit;
    std::string questDescription_LOC;  // key of the translation
    std::string questSprite;           // name of the picture
    std::vector<QuestGoalAndRewardEntry> goalsAndRewards;

    // None when there is no entry for it.
    const QuestGoalAndRewardEntry* GetGoalsAndRewardsEntry(QuestDifficulty difficulty) const {
        for (const auto& entry : goalsAndRewards)
            if (entry.difficulty == difficulty) return &entry;
        return nullptr;
    }

    static void Fields(auto& field) {
        using D = QuestDefinition;
        field("questId", &D::questId)("questType", &D::questType);
        field("questDescription_LOC", &D::questDescription_LOC, Known::Text);
        field("questSprite", &D::questSprite, Known::Picture)("goalsAndRewards", &D::goalsAndRewards);
    }
};
