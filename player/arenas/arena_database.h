#pragma once
#include <algorithm>
#include <memory>

#include "core/known_things.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/own_files.h"
#include "player/arenas/arena_data.h"

// All arenas in their order.
struct ArenaDatabase {
    std::vector<ArenaData> arenas;
    static void Fields(auto& field) { field("arenas", &ArenaDatabase::arenas, Known::New(Known::Arena)); }
    void Check() const { OwnFiles::ExpectSome(arenas, "arenas"); }

    // From content/config/arenas.json. There an arena says only where it begins and what it pays. Its place, its end
    // and the length of its track follow from the list, so that a new one can be put anywhere.
    static std::shared_ptr<const ArenaDatabase> Load();
};

// For tables whose rows name their arenas: the log tells which of the first so many has no row, or several.
template <class Row>
void ExpectRowForEach(int arenas, const std::string& table, const std::vector<Row>& rows, int Row::*arena) {
    for (int i = 0; i < arenas; ++i)
        if (const auto count = std::ranges::count(rows, i, arena); count != 1)
            Log::Error(Format(count == 0 ? "{0}: arena {1} has no row" : "{0}: arena {1} has several rows", table, i));
}
