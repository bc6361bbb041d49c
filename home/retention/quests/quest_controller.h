#pragma once
#include "core/mono_singleton.h"
#include "home/retention/quests/quest_extra_data.h"
#include "home/retention/quests/quest_instance.h"
#include "player/cards/chest_type.h"
#include "player/purse/reward.h"

class DateTime;

// The player's quests: some for each day, some for each week. A new day or week brings new ones that the player is
// able to do. What was finished before, and not fetched, is paid then.
//
// The game reports what happens to QuestsProgressListener.
class QuestController : public MonoSingleton<QuestController> {
public:
    using Quest = std::shared_ptr<QuestInstance>;
    using Quests = std::vector<Quest>;

    int unlocksAtWins = 2;                          // nothing counts before
    std::vector<QuestDefinition> questDefinitions;  // config/quests, unless set before
    Quests activeDailyQuests, activeWeeklyQuests;
    QuestExtraData questExtraData;
    bool isDirty = false;  // something is not saved yet
    int DAILY_QUEST_COUNT = 6, WEEKLY_QUEST_COUNT = 6;
    float arenaBasedRewardMultiplier = 1.075f;

    // For each quest, and once more for the last one of the day.
    static inline Event<> OnQuestCompleted;

    int GetQuestsUnlockCondition() const { return unlocksAtWins; }
    const Quests& GetActiveDailyQuests() const { return activeDailyQuests; }
    const Quests& GetActiveWeeklyQuests() const { return activeWeeklyQuests; }
    QuestExtraData& GetQuestExtraData() { return questExtraData; }
    int GetDailyQuestCount() const { return DAILY_QUEST_COUNT; }
    int GetWeeklyQuestCount() const { return WEEKLY_QUEST_COUNT; }
    const QuestDefinition* GetQuestDefinition(QuestType type) const;
    bool IsQuestInstanceWeekly(const Quest& quest) const;

    void AddProgress(QuestType type, int amount, bool forceSave);
    void AddProgress(const Quest& quest, int amount, bool forceSave);
    void ResetProgress(QuestType type);

    bool ClaimQuest(const Quest& quest);
    bool AreAllDailyQuestsCompleted() const;
    bool TryClaimDailyBonus();
    bool TryRerollDailyQuest(int index);
    int GetUnclaimedCompletedQuestAmount() const;
    static Chests::ChestType GetChestTypeReward(QuestDifficulty difficulty, bool isWeekly, int arenaIndex);

    // What is left of the day and of the week.
    std::string GetDailyRefreshLabel() const;
    std::string GetWeeklyRefreshLabel() const;

    void ToggleDailiesSeen(bool status);
    void ToggleWeekliesSeen(bool status);
    void SaveQuestProgress();

protected:
    void OnInitialized() override;

private:
    void BeginNewPeriods();
    std::vector<Reward> TakeUnfetched(bool isWeekly);
    // A new set.
    void Generate(bool isWeekly, DateTime now);
    void AddQuestsByDifficulty(const std::vector<const QuestDefinition*>& pool, int count, QuestDifficulty difficulty,
                               bool isWeekly, std::vector<QuestType>& usedTypes);
    static bool IsFeasible(QuestType type, int goal);
    // For another kind as difficult; false when there is none.
    bool Exchange(Quest& quest, bool isWeekly);
    void ExchangeForgotten();
    Quest CreateInstance(const QuestDefinition& definition, QuestDifficulty difficulty, bool isWeekly) const;
    int ScaledReward(RewardType type, int base, bool isWeekly) const;

    void Advance(const Quest& quest, int amount, bool isDaily, int& newlyCompleted);
    void FinishProgress(int newlyCompleted, bool forceSave);
    Reward RewardOf(const Quest& quest) const;
    void SaveQuests(bool isWeekly) const;
    void SaveExtraData() const;
};
