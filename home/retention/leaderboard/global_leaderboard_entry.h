#pragma once
#include <string>

// A player's place among all players of the world.
struct GlobalLeaderboardEntry {
    int Rank = 0;  // from 1; 0 for who has none
    int TotalPlayers = 0;
    std::string PlayerId, DisplayName;
    int Trophies = 0;
    std::string AvatarId, CountryCode;
    bool IsCurrentPlayer = false;

    static void Fields(auto& field) {
        using E = GlobalLeaderboardEntry;
        field("rank", &E::Rank)("name", &E::DisplayName)("avatar", &E::AvatarId);
        field("trophies", &E::Trophies)("isYou", &E::IsCurrentPlayer);
    }

    static GlobalLeaderboardEntry CreatePlayerEntry(int rank, int trophies, int totalPlayers);
    // -1 for who has no rank.
    float GetTopPercentage() const;
    // 12400 is 12.4K.
    static std::string FormatTotalPlayers(int total);
};
