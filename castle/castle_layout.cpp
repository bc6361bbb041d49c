/*
 * Turns a grid into a flat list of pictures and a list of rim points, all within the constructor.
 * It works on its own copy of the grid, in which it first marks the cells above the columns'
 * blocks as roofs. Then it visits every cell, and blocks and roofs add their pieces. Whether a
 * column is a tower decides which pictures both of them use.
 */
#include "castle/castle_layout.h"

#include <algorithm>

#include "castle/castle_art.h"

namespace {

constexpr float rimReach = 0.6f;  // from the middle of a column to its bounds
constexpr int windowOrder = 1;
constexpr int roofOrder = 1;
constexpr int roofTopperOrder = 2;

}  // namespace

CastleLayout::CastleLayout(const CastleGrid& plan, CastleSide owner) : grid(plan), side(owner) {
    width = grid.GroundWidth();
    while (firstColumn < CastleGrid::size - 1 && !grid.HasBlock({firstColumn, 0})) ++firstColumn;
    // Has to run before the loop: AddBlock recognises a top block by the roof mark above it, and
    // AddRoof is called only for marked cells.
    MarkRoofs();

    for (int column = 0; column < CastleGrid::size; ++column)
        for (int row = 0; row < CastleGrid::size; ++row) {
            const CastleGrid::Cell cell{column, row};
            if (grid.HasBlock(cell)) AddBlock(cell);
            if (grid.At(cell) == CastleGrid::roof) AddRoof(cell);
        }
}

void CastleLayout::AddBlock(CastleGrid::Cell cell) {
    const auto [column, row] = cell;
    const int level = grid.At(cell);
    const Vec2 position = PositionOf(cell);
    const bool isTop = grid.At({column, row + 1}) == CastleGrid::roof;
    // A column without a block in the ground row hangs over the side of the castle.
    const bool hangs = !grid.HasBlock({column, 0});

    if (IsTower(column)) {
        pieces.push_back({CastleArt::Piece("tower", level), position});
        if (isTop) pieces.push_back({CastleArt::Piece("window", level), position, windowOrder, 1, false});
    } else {
        pieces.push_back({CastleArt::Wall(JoinedSides(cell, false), level), position});
        if (isTop && hangs)
            pieces.push_back(
                {CastleArt::Piece("small_window", level), position + Vec2{0, 0.12f}, windowOrder, 0.29f, false});
    }

    // Only cells that can lie on the rim add points; blocks enclosed in a column would add
    // nothing. A block at (0, 0) gives x = -0.6 and 0.6 at the heights 1 and -0.5.
    if (isTop || hangs || row == 0) {
        AddBounds(position, 1);
        AddBounds(position, -0.5f);
    }
}

void CastleLayout::AddRoof(CastleGrid::Cell cell) {
    // The roof cell holds just the mark, so the material comes from the block beneath it.
    const int level = grid.At({cell.column, cell.row - 1});
    const Vec2 position = PositionOf(cell);
    if (!IsTower(cell.column)) {
        pieces.push_back({CastleArt::Topper(JoinedSides(cell, true), level), position});
        return;
    }
    const char* roof = side == CastleSide::Player ? "roof_warm" : "roof_cold";
    pieces.push_back({CastleArt::Piece(roof, level), position + Vec2{0, 0.44f}, roofOrder});
    pieces.push_back({CastleArt::Piece("roof_topper", level), position - Vec2{0, 0.28f}, roofTopperOrder});
    AddBounds(position, 1);
}

void CastleLayout::AddBounds(Vec2 middle, float height) {
    bounds.push_back(middle + Vec2{-rimReach, height});
    bounds.push_back(middle + Vec2{rimReach, height});
}

void CastleLayout::MarkRoofs() {
    // A block in the highest row gets no roof, as there is no cell above it. Where a column has a
    // gap, the block below the gap gets one too.
    for (CastleGrid::Cell block : grid.Blocks())
        if (block.row + 1 < CastleGrid::size && !grid.HasBlock({block.column, block.row + 1}))
            grid.Set({block.column, block.row + 1}, CastleGrid::roof);
}

// Towers stand at the ends, and in the middle of the widest castle. The smallest has just one, at the back.
bool CastleLayout::IsTower(int column) const {
    if (!grid.HasBlock({column, 0})) return false;
    // Counted from the first ground column, not from the grid's edge. With firstColumn 2 and a
    // width of 5, the towers are the columns 2, 4 and 6.
    const int place = column - firstColumn;
    if (width == 2) return place == (side == CastleSide::Player ? 0 : 1);
    return place == 0 || place == width - 1 || (width == 5 && place == 2);
}

// Walls join only blocks at their left and right, so they show a rim next to a roof; toppers join
// roofs as well, so a row of them looks continuous. Upwards a roof counts for both. The ground row
// always joins downwards, though no block is there. A ground block with a block at its left,
// nothing at its right and a roof above gets left | up | down.
unsigned CastleLayout::JoinedSides(CastleGrid::Cell cell, bool joinsRoofs) const {
    const auto [column, row] = cell;
    const auto joins = [&](int neighbour) {
        const int level = grid.At({neighbour, row});
        return joinsRoofs ? level != CastleGrid::empty : level > 0;
    };
    unsigned sides = 0;
    if (joins(column - 1)) sides |= CastleArt::left;
    if (joins(column + 1)) sides |= CastleArt::right;
    if (grid.At({column, row + 1}) != CastleGrid::empty) sides |= CastleArt::up;
    if (row == 0 || grid.HasBlock({column, row - 1})) sides |= CastleArt::down;
    return sides;
}

Vec2 CastleLayout::PositionOf(CastleGrid::Cell cell) const {
    // The middle of the ground row, which falls between two columns when the width is even. With
    // firstColumn 2 and a width of 4 it is 3.5, so the columns 2 to 5 go to x = -1.5 to 1.5.
    const float middle = firstColumn + (width - 1) * 0.5f;
    return {cell.column - middle, static_cast<float>(cell.row)};
}
