/*
 * Sorts the rectangles by falling height and lays each on the first shelf with enough width left.
 * Where there is none, a new shelf opens on the first sheet with enough height left, or on a new
 * sheet. The sorting moves only indices, so each place can be written where its size stood.
 */
#include "tools/atlas/packer.h"

#include <algorithm>
#include <numeric>

namespace {

struct Shelf {
    int sheet, y, height, used;
};

}  // namespace

std::vector<PackedPlace> Pack(const std::vector<PackedSize>& sizes, int sheetSide) {
    std::vector<size_t> tallestFirst(sizes.size());
    std::iota(tallestFirst.begin(), tallestFirst.end(), size_t(0));
    std::stable_sort(tallestFirst.begin(), tallestFirst.end(),
                     [&](size_t a, size_t b) { return sizes[a].height > sizes[b].height; });

    std::vector<PackedPlace> places(sizes.size());
    std::vector<Shelf> shelves;
    std::vector<int> filled;  // the height that is taken of each sheet
    for (size_t i : tallestFirst) {
        PackedSize size = sizes[i];
        if (size.width > sheetSide || size.height > sheetSide) {
            places[i] = {int(filled.size()), 0, 0};
            // Counted as full, so that no later shelf opens on it.
            filled.push_back(sheetSide);
            continue;
        }
        // With a side of 100, 60x50 and 50x40 need two shelves, but 30x30 then still fits on the
        // first one, at x = 60.
        auto shelf = std::find_if(shelves.begin(), shelves.end(), [&](const Shelf& s) {
            return s.height >= size.height && s.used + size.width <= sheetSide;
        });
        if (shelf == shelves.end()) {
            auto sheet =
                std::find_if(filled.begin(), filled.end(), [&](int h) { return h + size.height <= sheetSide; });
            if (sheet == filled.end()) sheet = filled.insert(sheet, 0);
            shelf = shelves.insert(shelf, {int(sheet - filled.begin()), *sheet, size.height, 0});
            *sheet += size.height;
        }
        places[i] = {shelf->sheet, shelf->used, shelf->y};
        shelf->used += size.width;
    }
    return places;
}
