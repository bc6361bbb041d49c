#pragma once
#include "core/mono_singleton.h"

// Daily and weekly quests. There are none yet.
class QuestController : public MonoSingleton<QuestController> {
public:
    Event<> OnQuestCompleted;

    void SaveQuestProgress() {}
    int GetQuestsUnlockCondition() const { return 2; }  // wins
    int GetUnclaimedCompletedQuestAmount() const { return 0; }

protected:
    void OnInitialized() override {}
};
