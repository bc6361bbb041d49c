#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "player/cards/chest_type.h"

struct Sprite;

// How a kind of chest looks and is called. The scene makes these.
struct ChestData {
    Chests::ChestType chestType = Chests::ChestType::Bronze;
    std::string chestName, chestDescription;  // keys of the translations
    std::shared_ptr<const Sprite> chestClosed, chestOpen;
};

// Cards by their id, each with a number of pieces. The order tells something: that in which they
// were drawn, or that of the collection.
using CardPieces = std::vector<std::pair<std::string, int>>;

// What a chest will hold, without telling which cards.
struct ChestRewardSummary {
    int Cards = 0, UniqueCards = 0, Gold = 0;

    std::string ToString() const;
    friend bool operator==(const ChestRewardSummary&, const ChestRewardSummary&) = default;
};

// What came out of a chest.
struct ChestOpenResult {
    int Gold = 0;
    int WildCards = 0;  // for pieces that did not fit into their cards any more
    CardPieces Cards;

    std::string ToString() const;
};

namespace Chests {

// What one kind of chest holds in one arena.
struct ChestRewardsRow {
    int Arena = 0;
    Chests::ChestType ChestType = Chests::ChestType::Bronze;
    int Cards = 0;        // pieces, all together
    int UniqueCards = 0;  // cards that get some
    float AvgCardsPerUnique = 0;
    int Gold = 0;

    static void Fields(auto& field) {
        using R = ChestRewardsRow;
        field("Arena", &R::Arena)("ChestType", &R::ChestType)("Cards", &R::Cards)("UniqueCards", &R::UniqueCards);
        field("AvgCardsPerUnique", &R::AvgCardsPerUnique)("Gold", &R::Gold);
    }
};

struct ChestRewardsSheet {
    ChestType chestType = ChestType::Bronze;
    std::vector<ChestRewardsRow> rows;

    static void Fields(auto& field) {
        field("chestType", &ChestRewardsSheet::chestType)("rows", &ChestRewardsSheet::rows);
    }
};

// The whole table: Assets<ChestRewardsDatabase>::Load("config/chests").
struct ChestRewardsDatabase {
    std::vector<ChestRewardsSheet> sheets;
    static void Fields(auto& field) { field("sheets", &ChestRewardsDatabase::sheets); }
};

}  // namespace Chests
