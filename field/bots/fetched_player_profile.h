#pragma once
#include <string>
#include <vector>

namespace Ravelok::HumanLikeBots {

struct FetchedCardData {
    std::string CardId;
    int Level = 0;
};

struct FetchedUnitPosition {
    int UnitIndex = 0;
    int PositionX = 0, PositionY = 0;  // the cell of the castle
};

// What a real player takes into battle, for an opponent to play with.
struct FetchedPlayerProfile {
    std::string UserId;
    bool IsValid = false;
    std::vector<FetchedCardData> EquippedUnits;
    std::vector<std::vector<int>> CastleGrid;  // empty: none
    std::vector<FetchedUnitPosition> UnitPositions;
    std::string OffensiveHelperId, DefensiveHelperId;
    int OffensiveHelperLevel = 0, DefensiveHelperLevel = 0;
    std::string WheelId;
    int WheelLevel = 0;
};

}  // namespace Ravelok::HumanLikeBots
