#include "home/retention/leaderboard/global_leaderboard_entry.h"

#include "engine/base/format.h"
#include "player/career/game_controller.h"

GlobalLeaderboardEntry GlobalLeaderboardEntry::CreatePlayerEntry(int rank, int trophies, int totalPlayers) {
    GlobalLeaderboardEntry entry;
    entry.Rank = rank;
    entry.TotalPlayers = totalPlayers;
    entry.DisplayName = GameController::Instance()->GetPlayerName();
    entry.Trophies = trophies;
    entry.IsCurrentPlayer = true;
    return entry;
}

float GlobalLeaderboardEntry::GetTopPercentage() const {
    return Rank > 0 && TotalPlayers > 0 ? float(Rank) / float(TotalPlayers) * 100 : -1;
}

std::string GlobalLeaderboardEntry::FormatTotalPlayers(int total) {
    if (total > 999999) return Format("{0:F1}M", float(total) / 1000000);
    return total >= 1000 ? Format("{0:F1}K", float(total) / 1000) : std::to_string(total);
}
