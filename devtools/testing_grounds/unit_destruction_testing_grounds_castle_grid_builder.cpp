#include "devtools/testing_grounds/unit_destruction_testing_grounds_castle_grid_builder.h"

#include <algorithm>

CastleGrid UnitDestructionTestingGroundsCastleGridBuilder::BuildGrid(int widthChunks, int heightChunks, int tier) {
    const int width = std::clamp(widthChunks, 1, largest), height = std::clamp(heightChunks, 1, largest);
    const int level = std::clamp(tier, 1, 99);
    const int first = std::min(CastleGrid::size / 2 - width / 2, CastleGrid::size - 1 - width);
    CastleGrid grid;
    for (int row = 0; row < height; ++row)
        for (int column = first; column < first + width; ++column) grid.Set({column, row}, level);
    return grid;
}
