#include "player/career/player_stats.h"

#include <algorithm>

#include "engine/math/random.h"

void PlayerStats::BookWin() {
    ++wins;
    winStreak = std::max(winStreak, 0) + 1;
    winStreakBest = std::max(winStreakBest, winStreak);
    ++winStreakDifficulty;
}

void PlayerStats::BookLoss() {
    ++loses;
    winStreak = std::min(winStreak, 0) - 1;
    winStreakDifficulty = std::clamp(winStreakDifficulty / 2 - Random::Range(1, 5), 0, 9999);
}
