#include "home/retention/leaderboard/global_leaderboard_entry.h"

#include "core/localization/words.h"
#include "engine/base/format.h"
#include "player/career/game_controller.h"
#include "ui/format_number.h"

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
    if (total < 1000) return std::to_string(total);
    const bool isMillions = total > 999999;
    return Format(Words(isMillions ? "number_millions" : "number_thousands"),
                  FormatNumber::Decimal(float(total) / (isMillions ? 1000000 : 1000), "F1"));
}
