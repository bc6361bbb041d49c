#include "player/cards/level_cost_table.h"

#include "engine/base/format.h"
#include "engine/base/log.h"

void LevelCostTable::RebuildIndex() {
    index.clear();
    for (size_t row = 0; row < entries.size(); ++row)
        if (!index.emplace(entries[row].level, row).second)
            Log::Warning(
                Format("LevelCostTable: duplicate level {0} found. Keeping the first occurrence.", entries[row].level));
}

bool LevelCostTable::TryGet(int level, LevelCostEntry& entry) {
    if (index.size() != entries.size()) RebuildIndex();
    auto found = index.find(level);
    if (found == index.end()) return false;
    entry = entries[found->second];
    return true;
}

LevelCostTable::Price LevelCostTable::Find(int level, const char* fallback) {
    LevelCostEntry entry;
    if (!TryGet(level, entry)) {
        Log::Warning(Format("LevelCostTable: level {0} not found. Returning {1}.", level, fallback));
        if (!entries.empty()) entry = entries.back();
    }
    return {entry.cards_required, entry.coins_required};
}

int LevelCostTable::GetCardsRequired(int level) { return Find(level, "Max").cards; }
int LevelCostTable::GetCoinsRequired(int level) { return Find(level, "Max").coins; }
LevelCostTable::Price LevelCostTable::GetPriceRequired(int level) { return Find(level, "(Max,Max)"); }

int LevelCostTable::GetTotalPiecesForMaxLevel() const {
    int total = 0;
    for (const LevelCostEntry& entry : entries) total += entry.cards_required;
    return total;
}
