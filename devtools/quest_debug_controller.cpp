#include "devtools/quest_debug_controller.h"

#include "engine/base/enum_names.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "home/retention/quests/quest_controller.h"

bool QuestDebugController::IsReady() {
    if (!debugEnabled) {
        Log::Warning("[QuestDebug] Debug is disabled. Enable 'debugEnabled' to use buttons.");
        return false;
    }
    if (!QuestController::Instance()) {
        Log::Warning("[QuestDebug] QuestManager.Instance is null.");
        return false;
    }
    if (entries.empty())
        for (const QuestDefinition& quest : QuestController::Instance()->questDefinitions)
            entries.push_back({quest.questId, quest.questType, 10});
    return true;
}

void QuestDebugController::Advance(const DebugQuestEntry& entry) const {
    QuestController::Instance()->AddProgress(entry.questType, entry.amount, true);
    Log::Info(Format("[QuestDebug] Added {0} progress to {1} (Entry: {2}).", entry.amount, NameOf(entry.questType),
                     entry.name));
}

void QuestDebugController::AddProgressForEntry(int index) {
    if (!IsReady()) return;
    if (index < 0 || index >= int(entries.size())) return Log::Warning("[QuestDebug] Invalid entry index.");
    Advance(entries[size_t(index)]);
}

void QuestDebugController::AddProgressForAllEntries() {
    if (!IsReady()) return;
    for (const DebugQuestEntry& entry : entries) Advance(entry);
}

void QuestDebugController::ChangeFirstDailyQuest() {
    if (IsReady()) QuestController::Instance()->TryRerollDailyQuest(0);
}
