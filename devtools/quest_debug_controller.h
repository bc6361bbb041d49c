#pragma once
#include <string>
#include <vector>

#include "engine/object/component.h"
#include "home/retention/quests/quest_definition.h"

// Lets a developer's quests make progress without a battle.
class QuestDebugController : public Component {
public:
    struct DebugQuestEntry {
        std::string name;
        QuestType questType = QuestType::DefeatUnit;
        int amount = 0;
    };

    bool debugEnabled = true;
    std::vector<DebugQuestEntry> entries;  // one for each kind of quest, unless set before

    void AddProgressForEntry(int index);
    void AddProgressForAllEntries();
    // Another quest in the place of the first one of today. It works once a day.
    void ChangeFirstDailyQuest();

private:
    bool IsReady();
    void Advance(const DebugQuestEntry& entry) const;
};
