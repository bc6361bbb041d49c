#pragma once

// What belongs to the quests of a day as a whole, and whether the player has looked at them.
struct QuestExtraData {
    using SaveData = QuestExtraData;

    int dailyCompletedCount = 0;
    bool dailyBonusClaimed = false;
    bool dailiesSeen = false, weekliesSeen = false;
    bool hasUsedRerollToday = false;

    void UpdateAllData(int completedCount, bool bonusClaimed, bool usedReroll) {
        dailyCompletedCount = completedCount;
        dailyBonusClaimed = bonusClaimed;
        hasUsedRerollToday = usedReroll;
    }
    void ToggleDailiesSeen(bool status) { dailiesSeen = status; }
    void ToggleWeekliesSeen(bool status) { weekliesSeen = status; }

    static void Fields(auto& field) {
        using D = QuestExtraData;
        field("dailyCompletedCount", &D::dailyCompletedCount)("dailyBonusClaimed", &D::dailyBonusClaimed);
        field("dailiesSeen", &D::dailiesSeen)("weekliesSeen", &D::weekliesSeen);
        field("hasUsedRerollToday", &D::hasUsedRerollToday);
    }
};
