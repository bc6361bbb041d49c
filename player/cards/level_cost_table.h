#pragma once
#include <cstddef>
#include <map>
#include <vector>

// What it costs to bring a card to a level, which is counted from 1.
struct LevelCostEntry {
    int level = 0;
    int cards_required = 0;
    int coins_required = 0;

    static void Fields(auto& field) {
        field("level", &LevelCostEntry::level)("cards_required", &LevelCostEntry::cards_required);
        field("coins_required", &LevelCostEntry::coins_required);
    }
};

// The prices of all card levels: Assets<LevelCostTable>::Load("config/level_costs"). A level
// beyond the table costs as much as the last row.
struct LevelCostTable {
    struct Price {
        int cards = 0, coins = 0;
        friend bool operator==(const Price&, const Price&) = default;
    };

    std::vector<LevelCostEntry> entries;

    void RebuildIndex();
    bool TryGet(int level, LevelCostEntry& entry);
    int GetCardsRequired(int level);
    int GetCoinsRequired(int level);
    Price GetPriceRequired(int level);
    int GetTotalPiecesForMaxLevel() const;

    static void Fields(auto& field) { field("entries", &LevelCostTable::entries); }

private:
    Price Find(int level, const char* fallback);

    std::map<int, std::size_t> index;  // from a level to its row
};
