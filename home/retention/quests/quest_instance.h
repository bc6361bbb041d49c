#pragma once
#include <memory>
#include <variant>

#include "home/retention/quests/quest_definition.h"

class QuestInstance;

// How far one quest has got. The same members live in the game and in the save.
struct QuestProgress {
    std::string questId;
    QuestType questType = QuestType::DefeatUnit;
    QuestDifficulty difficulty = QuestDifficulty::Easy;
    int targetAmount = 0, currentAmount = 0;
    RewardType rewardType = RewardType::None;
    int rewardAmount = 0;  // of a chest: the arena it comes from
    bool isCompleted = false, isClaimed = false;

    // What the player gets. No quest says whose card its pieces are for: they come as wild cards, which fit any.
    RewardType Pay() const { return rewardType == RewardType::CardPieces ? RewardType::WildCards : rewardType; }

    static void Fields(auto& field) {
        using Q = QuestProgress;
        field("questId", &Q::questId)("questType", &Q::questType)("difficulty", &Q::difficulty);
        field("targetAmount", &Q::targetAmount)("currentAmount", &Q::currentAmount)("rewardType", &Q::rewardType);
        field("rewardAmount", &Q::rewardAmount)("isCompleted", &Q::isCompleted)("isClaimed", &Q::isClaimed);
    }
};

// What the save keeps of each kind of quest.
struct SavedPlainQuest : QuestProgress {
    static constexpr const char* Kind = "QuestInstance+SaveInstance";
    std::shared_ptr<QuestInstance> ToRuntimeInstance() const;
};
struct SavedUnitQuest : QuestProgress {
    static constexpr const char* Kind = "QuestWithConditionId+ConditionIdSaveInstance";
    std::string conditionId;
    std::shared_ptr<QuestInstance> ToRuntimeInstance() const;

    static void Fields(auto& field) {
        QuestProgress::Fields(field);
        field("conditionId", &SavedUnitQuest::conditionId);
    }
};
struct SavedListQuest : QuestProgress {
    static constexpr const char* Kind = "QuestWithUniqueList+UniqueListSaveInstance";
    std::vector<std::string> uniqueList;
    std::shared_ptr<QuestInstance> ToRuntimeInstance() const;

    static void Fields(auto& field) {
        QuestProgress::Fields(field);
        field("uniqueList", &SavedListQuest::uniqueList);
    }
};
using SavedQuest = std::variant<SavedPlainQuest, SavedUnitQuest, SavedListQuest>;

// A quest that the player has.
class QuestInstance : public QuestProgress {
public:
    using SaveInstance = SavedPlainQuest;

    QuestInstance() = default;
    explicit QuestInstance(QuestProgress progress) : QuestProgress(std::move(progress)) {}
    virtual ~QuestInstance() = default;

    // What is completed stays so: neither counts any more.
    void AddProgress(int amount);
    void ResetProgress();
    bool IsReadyToClaim() const { return isCompleted && !isClaimed; }

    virtual SavedQuest CreateSaveInstance() const { return SavedPlainQuest{*this}; }
};

// One unit must do it.
class QuestWithConditionId : public QuestInstance {
public:
    using ConditionIdSaveInstance = SavedUnitQuest;
    std::string conditionId;  // its card

    using QuestInstance::QuestInstance;
    bool CompareId(const std::string& value) const { return conditionId == value; }
    SavedQuest CreateSaveInstance() const override { return SavedUnitQuest{*this, conditionId}; }
};

// Different units must do it.
class QuestWithUniqueList : public QuestInstance {
public:
    using UniqueListSaveInstance = SavedListQuest;
    std::vector<std::string> uniqueList;  // cards that count already

    using QuestInstance::QuestInstance;
    // Whether it was new.
    bool TryAddToUniqueList(const std::string& value);
    SavedQuest CreateSaveInstance() const override { return SavedListQuest{*this, uniqueList}; }
};
