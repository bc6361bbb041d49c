#pragma once

// What the player has done in all battles so far.
struct PlayerStats {
    // As the save document holds it.
    struct SaveData {
        int wins = 0, losses = 0, gameAmount = 0, playtime = 0;
        int winStreak = 0, winStreakBest = 0, winStreakDifficulty = 0;

        static void Fields(auto& field) {
            using S = SaveData;
            field("wins", &S::wins)("losses", &S::losses)("gameAmount", &S::gameAmount)("playtime", &S::playtime);
            field("winStreak", &S::winStreak)("winStreakBest", &S::winStreakBest);
            field("winStreakDifficulty", &S::winStreakDifficulty);
        }
    };

    int wins, loses, gameAmount;
    int playtime;   // seconds
    int winStreak;  // below zero: losses in a row
    int winStreakBest;
    int winStreakDifficulty;  // grows with wins, halves with a loss: opponents follow it

    PlayerStats() : PlayerStats(SaveData()) {}
    explicit PlayerStats(const SaveData& saved)
        : wins(saved.wins),
          loses(saved.losses),
          gameAmount(saved.gameAmount),
          playtime(saved.playtime),
          winStreak(saved.winStreak),
          winStreakBest(saved.winStreakBest),
          winStreakDifficulty(saved.winStreakDifficulty) {}

    SaveData ToSave() const {
        return {wins, loses, gameAmount, playtime, winStreak, winStreakBest, winStreakDifficulty};
    }
    void BookWin();
    void BookLoss();
};
