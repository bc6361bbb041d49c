#include "home/retention/quests/quest_instance.h"

#include <algorithm>

#include "home/retention/quests/quest_controller.h"

void QuestInstance::AddProgress(int amount) {
    if (isCompleted) return;
    currentAmount = std::min(currentAmount + amount, targetAmount);
    if (currentAmount < targetAmount) return;
    isCompleted = true;
    QuestController::OnQuestCompleted();
}

void QuestInstance::ResetProgress() {
    if (!isCompleted) currentAmount = 0;
}

bool QuestWithUniqueList::TryAddToUniqueList(const std::string& value) {
    if (std::find(uniqueList.begin(), uniqueList.end(), value) != uniqueList.end()) return false;
    uniqueList.push_back(value);
    return true;
}

std::shared_ptr<QuestInstance> SavedPlainQuest::ToRuntimeInstance() const {
    return std::make_shared<QuestInstance>(*this);
}

std::shared_ptr<QuestInstance> SavedUnitQuest::ToRuntimeInstance() const {
    auto quest = std::make_shared<QuestWithConditionId>(*this);
    quest->conditionId = conditionId;
    return quest;
}

std::shared_ptr<QuestInstance> SavedListQuest::ToRuntimeInstance() const {
    auto quest = std::make_shared<QuestWithUniqueList>(*this);
    quest->uniqueList = uniqueList;
    return quest;
}
