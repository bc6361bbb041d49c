#include "home/retention/quests/quest_controller.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "core/game_settings.h"
#include "core/global_events.h"
#include "core/save/save_controller.h"
#include "engine/app/application.h"
#include "engine/data/assets.h"
#include "engine/math/random.h"
#include "home/progression/cashier.h"
#include "home/retention/quests/late_quest_pay.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/purse/currency_controller.h"
#include "player/purse/economy_scaler.h"
#include "player/utilities/utilities_controller.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"
#include "ui/math_utility.h"

using Mistvale::NetworkDateTime;

namespace {

struct Catalogue {
    std::vector<QuestDefinition> quests;
    static void Fields(auto& field) { field("quests", &Catalogue::quests); }
};

// The quests of a period in the save, each with the name of its kind.
struct SavedQuests {
    std::string type = "QuestList";
    std::vector<SavedQuest> quests;
    static void Fields(auto& field) { field("$type", &SavedQuests::type)("$values", &SavedQuests::quests); }
};

struct Period {
    const char *stamp, *quests;
};
constexpr Period day{"DailyQuestTimestamp", "DailyQuestData"}, week{"WeeklyQuestTimestamp", "WeeklyQuestData"};
constexpr int weekDays = 7;

// So many improvements a castle has room for. The forge grows with a few more.
constexpr int castleUpgrades = 133, forgeCastleUpgrades = 148;

bool IsDue(const char* stamp, bool isWeekly, DateTime now) {
    auto save = SaveController::Instance();
    if (!save->Exists(stamp)) return true;
    const auto begun = save->Load<DateTime>(stamp, false);
    return isWeekly ? (now - begun).TotalDays() >= weekDays : begun.Date() != now.Date();
}

// It can be shown, played and paid.
bool IsWhole(const QuestInstance& quest) {
    if (quest.targetAmount <= 0) return false;
    if (NamesUnit(quest.questType)) return dynamic_cast<const QuestWithConditionId*>(&quest);
    if (CountsUnits(quest.questType)) return dynamic_cast<const QuestWithUniqueList*>(&quest);
    return true;
}

QuestController::Quests LoadQuests(const char* key) {
    QuestController::Quests quests;
    for (const SavedQuest& saved : SaveController::Instance()->Load<SavedQuests>(key, false).quests)
        quests.push_back(std::visit([](const auto& quest) { return quest.ToRuntimeInstance(); }, saved));
    std::erase_if(quests, [](const auto& quest) { return !IsWhole(*quest); });
    return quests;
}

bool HasWon(int wins) {
    auto game = GameController::Instance();
    return game && game->GetWins() >= wins;
}

int LevelsToGain() {
    auto cards = CardController::Instance();
    int levels = 0;
    if (cards)
        for (const auto& card : cards->GetUnitsCardsData()) levels += cards->GetUnitMaxLevel() - card->level;
    return levels;
}

int CastleLevels() {
    auto castle = CastleBuildingController::Instance();
    return castle ? castle->GetSumOfCastleValuesFromGrid() : 0;
}

}  // namespace

void QuestController::OnInitialized() {
    if (questDefinitions.empty())
        if (auto catalogue = Assets<Catalogue>::Load("config/quests")) questDefinitions = catalogue->quests;
    questExtraData = SaveController::Instance()->Load<QuestExtraData>("QuestExtraData", false);
    activeDailyQuests = LoadQuests(day.quests);
    activeWeeklyQuests = LoadQuests(week.quests);
    BeginNewPeriods();
    ExchangeForgotten();
    GlobalEvents::OnDailyTimerReset.Add(this, &QuestController::BeginNewPeriods);
    QuestsProgressListener::FollowBattles(this);
    Application::onPaused.Add(this, [this](bool isPaused) {
        if (isPaused) SaveQuestProgress();
    });
    Application::onFocus.Add(this, [this](bool hasFocus) {
        if (!hasFocus) SaveQuestProgress();
    });
    Application::onQuit.Add(this, &QuestController::SaveQuestProgress);
    if (auto purse = CurrencyController::Instance())
        purse->onSpent.Add(this, [](CurrencyType type, int amount) {
            if (type == CurrencyType::Gems) QuestsProgressListener::GemsSpent(amount);
        });
}

void QuestController::BeginNewPeriods() {
    const DateTime now = NetworkDateTime::Now();
    std::vector<Reward> rewards;
    for (bool isWeekly : {false, true}) {
        if (!IsDue(isWeekly ? week.stamp : day.stamp, isWeekly, now)) continue;
        std::ranges::copy(TakeUnfetched(isWeekly), std::back_inserter(rewards));
        Generate(isWeekly, now);
    }
    if (rewards.empty()) return;
    auto pay = Get<LateQuestPay>();
    if (!pay) pay = Object()->Add<LateQuestPay>();
    pay->Hand(rewards);
}

std::vector<Reward> QuestController::TakeUnfetched(bool isWeekly) {
    const Quests quests = isWeekly ? activeWeeklyQuests : activeDailyQuests;
    std::vector<Reward> rewards;
    for (const Quest& quest : quests)
        if (quest->IsReadyToClaim()) rewards.push_back(RewardOf(quest));
    if (!isWeekly && !quests.empty()) TryClaimDailyBonus();
    return rewards;
}

void QuestController::Generate(bool isWeekly, DateTime now) {
    (isWeekly ? activeWeeklyQuests : activeDailyQuests).clear();
    const int count = isWeekly ? WEEKLY_QUEST_COUNT : DAILY_QUEST_COUNT;
    std::vector<const QuestDefinition*> pool;
    for (const auto& definition : questDefinitions) pool.push_back(&definition);
    MathUtility::Shuffle(pool);
    std::vector<QuestType> usedTypes;
    // Two of each difficulty; more quests begin with the easy ones.
    AddQuestsByDifficulty(pool, count >= 7 ? 3 : 2, QuestDifficulty::Easy, isWeekly, usedTypes);
    AddQuestsByDifficulty(pool, count >= 8 ? 3 : 2, QuestDifficulty::Medium, isWeekly, usedTypes);
    AddQuestsByDifficulty(pool, count >= 9 ? 3 : 2, QuestDifficulty::Hard, isWeekly, usedTypes);

    SaveQuests(isWeekly);
    SaveController::Instance()->Save(isWeekly ? week.stamp : day.stamp, false, now.Date());
    if (isWeekly) {
        questExtraData.weekliesSeen = false;
    } else {
        questExtraData.UpdateAllData(0, false, false);
        questExtraData.dailiesSeen = false;
    }
    SaveExtraData();
}

void QuestController::AddQuestsByDifficulty(const std::vector<const QuestDefinition*>& pool, int count,
                                            QuestDifficulty difficulty, bool isWeekly,
                                            std::vector<QuestType>& usedTypes) {
    for (const QuestDefinition* definition : pool) {
        if (count <= 0) return;
        const QuestType type = definition->questType;
        if (std::find(usedTypes.begin(), usedTypes.end(), type) != usedTypes.end()) continue;
        const auto* entry = definition->GetGoalsAndRewardsEntry(difficulty);
        const auto& entries = definition->goalsAndRewards;
        if (!entry || !(isWeekly ? entries.front().weeklyGoal : entries.front().dailyGoal)) continue;
        if (isWeekly && type == QuestType::DefeatAllUnits && Ravelok::DeckConfig::GetConfig()->deckSize > 4) continue;
        if (!IsFeasible(type, isWeekly ? entry->weeklyGoal : entry->dailyGoal)) continue;
        (isWeekly ? activeWeeklyQuests : activeDailyQuests)
            .push_back(CreateInstance(*definition, difficulty, isWeekly));
        usedTypes.push_back(type);
        --count;
    }
}

// Whoever has improved everything can't improve more.
bool QuestController::IsFeasible(QuestType type, int goal) {
    using enum QuestType;
    if (type == LevelUpUnit) return LevelsToGain() >= goal;
    if (type == UpgradeCastlePart) return castleUpgrades - CastleLevels() >= goal;
    if (type == LevelUpForge) {
        auto utilities = UtilitiesController::Instance();
        return LevelsToGain() + forgeCastleUpgrades - CastleLevels() +
                   (utilities ? utilities->GetTotalNumberOfUpgradesYetToGet() : 0) >=
               goal;
    }
    if (CountsUnits(type)) {
        auto cards = CardController::Instance();
        return cards && cards->GetUnlockedCardsCount() >= goal;
    }
    return true;
}

QuestController::Quest QuestController::CreateInstance(const QuestDefinition& definition, QuestDifficulty difficulty,
                                                       bool isWeekly) const {
    const auto& entry = *definition.GetGoalsAndRewardsEntry(difficulty);
    QuestProgress progress;
    progress.questId = definition.questId;
    progress.questType = definition.questType;
    progress.difficulty = difficulty;
    progress.targetAmount = isWeekly ? entry.weeklyGoal : entry.dailyGoal;
    progress.rewardType = isWeekly ? entry.weeklyRewardType : entry.dailyRewardType;
    progress.rewardAmount =
        ScaledReward(progress.rewardType, isWeekly ? entry.weeklyRewardBase : entry.dailyRewardBase, isWeekly);
    if (CountsUnits(definition.questType)) return std::make_shared<QuestWithUniqueList>(progress);
    if (!NamesUnit(definition.questType)) return std::make_shared<QuestInstance>(progress);
    auto quest = std::make_shared<QuestWithConditionId>(progress);
    if (auto cards = CardController::Instance())
        if (auto unlocked = cards->GetUnlockedCards(); !unlocked.empty())
            quest->conditionId = GetRandom(unlocked)->cardID;
    return quest;
}

// Rewards grow with the arenas, in steps of 5. A chest remembers the arena that it comes from.
int QuestController::ScaledReward(RewardType type, int base, bool isWeekly) const {
    const int arena = CurrentArena();
    if (type == RewardType::Chest) {
        if (!isWeekly) return arena;
        return std::min(arena + 1, int(SOHolder::Instance()->GetArenas().size()) - 1);
    }
    if (type != RewardType::Coin && type != RewardType::Wood && type != RewardType::WildCards) return base;
    if (EconomyScaler::IsNewEconomyEnabled() && EconomyScaler::IsInitialized())
        return EconomyScaler::Scale(base, *CurrencyOf(type));
    const int steps = arena + (isWeekly && type != RewardType::WildCards ? 1 : 0);
    float amount = float(base);
    for (int i = 0; i < steps; ++i) amount *= arenaBasedRewardMultiplier;
    return int(std::nearbyint(double(amount / 5))) * 5;
}

const QuestDefinition* QuestController::GetQuestDefinition(QuestType type) const {
    auto found = std::find_if(questDefinitions.begin(), questDefinitions.end(),
                              [type](const auto& definition) { return definition.questType == type; });
    return found == questDefinitions.end() ? nullptr : &*found;
}

bool QuestController::IsQuestInstanceWeekly(const Quest& quest) const {
    return std::find(activeWeeklyQuests.begin(), activeWeeklyQuests.end(), quest) != activeWeeklyQuests.end();
}

void QuestController::AddProgress(QuestType type, int amount, bool forceSave) {
    if (!HasWon(unlocksAtWins)) return;
    int newlyCompleted = 0;
    for (const Quest& quest : activeDailyQuests)
        if (quest->questType == type) Advance(quest, amount, true, newlyCompleted);
    for (const Quest& quest : activeWeeklyQuests)
        if (quest->questType == type) Advance(quest, amount, false, newlyCompleted);
    FinishProgress(newlyCompleted, forceSave);
}

void QuestController::AddProgress(const Quest& quest, int amount, bool forceSave) {
    if (!quest || !HasWon(unlocksAtWins)) return;
    const bool isDaily =
        std::find(activeDailyQuests.begin(), activeDailyQuests.end(), quest) != activeDailyQuests.end();
    if (!isDaily && !IsQuestInstanceWeekly(quest)) return;
    int newlyCompleted = 0;
    Advance(quest, amount, isDaily, newlyCompleted);
    FinishProgress(newlyCompleted, forceSave);
}

void QuestController::Advance(const Quest& quest, int amount, bool isDaily, int& newlyCompleted) {
    const bool wasCompleted = quest->isCompleted;
    quest->AddProgress(amount);
    isDirty = true;
    if (!isDaily || wasCompleted || !quest->isCompleted) return;
    ++questExtraData.dailyCompletedCount;
    ++newlyCompleted;
}

void QuestController::FinishProgress(int newlyCompleted, bool forceSave) {
    if (newlyCompleted && questExtraData.dailyCompletedCount == DAILY_QUEST_COUNT) OnQuestCompleted();
    if (forceSave) SaveQuestProgress();
}

void QuestController::ResetProgress(QuestType type) {
    for (const Quests* quests : {&activeDailyQuests, &activeWeeklyQuests})
        for (const Quest& quest : *quests)
            if (quest->questType == type) {
                quest->ResetProgress();
                isDirty = true;
            }
}

bool QuestController::ClaimQuest(const Quest& quest) {
    if (!quest->IsReadyToClaim()) return false;
    quest->isClaimed = true;
    Cashier::Hand(RewardOf(quest), {PlacementType::Quest_Reward, "Quest"});
    SaveQuests(false);
    SaveQuests(true);
    return true;
}

Reward QuestController::RewardOf(const Quest& quest) const {
    const int amount = quest->rewardAmount;
    if (quest->rewardType != RewardType::Chest) return {quest->Pay(), amount};
    return Reward::ChestOf(GetChestTypeReward(quest->difficulty, IsQuestInstanceWeekly(quest), amount), amount);
}

Chests::ChestType QuestController::GetChestTypeReward(QuestDifficulty difficulty, bool isWeekly, int arenaIndex) {
    const int worth = arenaIndex + 2 * int(difficulty) + (isWeekly ? 2 : 0);
    return Chests::ChestType(std::clamp(worth / 3, int(Chests::ChestType::Bronze), int(Chests::ChestType::Magical)));
}

bool QuestController::AreAllDailyQuestsCompleted() const {
    return questExtraData.dailyCompletedCount >= int(activeDailyQuests.size());
}

bool QuestController::TryClaimDailyBonus() {
    if (questExtraData.dailyBonusClaimed || !AreAllDailyQuestsCompleted()) return false;
    questExtraData.dailyBonusClaimed = true;
    SaveExtraData();
    Cashier::Hand(Reward::ChestOf(Chests::ChestType::Diamond, CurrentArena()), {PlacementType::Quest_Reward});
    return true;
}

bool QuestController::Exchange(Quest& quest, bool isWeekly) {
    std::vector<const QuestDefinition*> candidates;
    for (const auto& definition : questDefinitions) {
        const auto& quests = isWeekly ? activeWeeklyQuests : activeDailyQuests;
        const bool isActive =
            std::ranges::any_of(quests, [&](const Quest& other) { return other->questType == definition.questType; });
        const auto* entry = definition.GetGoalsAndRewardsEntry(quest->difficulty);
        if (!isActive && entry && (isWeekly ? entry->weeklyGoal : entry->dailyGoal)) candidates.push_back(&definition);
    }
    if (candidates.empty()) return false;
    quest = CreateInstance(*GetRandom(candidates), quest->difficulty, isWeekly);
    SaveQuests(isWeekly);
    return true;
}

// Of a kind that has left the game they would have no words, and no end.
void QuestController::ExchangeForgotten() {
    for (const bool isWeekly : {false, true})
        for (Quest& quest : isWeekly ? activeWeeklyQuests : activeDailyQuests)
            if (!quest->isCompleted && !GetQuestDefinition(quest->questType)) Exchange(quest, isWeekly);
}

bool QuestController::TryRerollDailyQuest(int index) {
    if (questExtraData.hasUsedRerollToday || index < 0 || index >= int(activeDailyQuests.size())) return false;
    if (!Exchange(activeDailyQuests[size_t(index)], false)) return false;
    questExtraData.hasUsedRerollToday = true;
    SaveExtraData();
    return true;
}

int QuestController::GetUnclaimedCompletedQuestAmount() const {
    int amount = questExtraData.dailyCompletedCount == DAILY_QUEST_COUNT && !questExtraData.dailyBonusClaimed;
    for (const Quests* quests : {&activeDailyQuests, &activeWeeklyQuests})
        for (const Quest& quest : *quests) amount += quest->IsReadyToClaim();
    return amount;
}

std::string QuestController::GetDailyRefreshLabel() const {
    const DateTime now = NetworkDateTime::Now(),
                   begun = SaveController::Instance()->Load<DateTime>(day.stamp, false, now);
    return FormatNumber::TimeLeft(begun.Date() + TimeSpan::FromDays(1) - now, "h m");
}

std::string QuestController::GetWeeklyRefreshLabel() const {
    auto save = SaveController::Instance();
    if (!save->Exists(week.stamp)) return FormatNumber::TimeLeft(TimeSpan::FromDays(weekDays), "d h");
    const TimeSpan left =
        save->Load<DateTime>(week.stamp, false) + TimeSpan::FromDays(weekDays) - NetworkDateTime::Now();
    return FormatNumber::TimeLeft(left, "d h");
}

void QuestController::ToggleDailiesSeen(bool status) {
    questExtraData.ToggleDailiesSeen(status);
    SaveExtraData();
}

void QuestController::ToggleWeekliesSeen(bool status) {
    questExtraData.ToggleWeekliesSeen(status);
    SaveExtraData();
}

void QuestController::SaveQuestProgress() {
    if (!isDirty) return;
    SaveQuests(false);
    SaveQuests(true);
    SaveExtraData();
    isDirty = false;
}

void QuestController::SaveQuests(bool isWeekly) const {
    SavedQuests saved;
    for (const Quest& quest : isWeekly ? activeWeeklyQuests : activeDailyQuests)
        saved.quests.push_back(quest->CreateSaveInstance());
    SaveController::Instance()->Save(isWeekly ? week.quests : day.quests, false, saved);
}

void QuestController::SaveExtraData() const {
    SaveController::Instance()->Save("QuestExtraData", false, questExtraData);
}
