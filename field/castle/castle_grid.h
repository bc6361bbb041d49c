#pragma once

#include <array>
#include <vector>

#include "engine/math/numbers.h"
#include "engine/math/vector.h"

// The plan of a castle: the level of the block in every cell, counted from the ground row up and from left to
// right. It knows where the next block may stand and which blocks can still be improved.
class CastleGrid {
public:
    static constexpr int size = 20;
    static constexpr int empty = 0;
    static constexpr int roof = -1;  // marks the free cell above a built column; never saved

    struct Cell {
        int column = 0;
        int row = 0;
        bool operator==(const Cell&) const = default;

        // Elsewhere a cell is a point: (column, row).
        static Cell At(Vec2 point) { return {RoundToInt(point.x), RoundToInt(point.y)}; }
        Vec2 Point() const { return {float(column), float(row)}; }
    };
    using Rows = std::vector<std::vector<int>>;

    // The two by two castle every player starts with.
    static CastleGrid NewGame();

    // A saved plan, row by row. One of another size is cropped or padded, and its levels are kept within bounds.
    static CastleGrid FromRows(const Rows& rows, int highestLevel);
    // The plan as it is saved: without roof marks.
    Rows ToRows() const;

    static bool IsInside(Cell cell);
    // Cells outside the grid read as empty; writing to one throws std::out_of_range.
    int At(Cell cell) const;
    void Set(Cell cell, int level);
    bool HasBlock(Cell cell) const { return At(cell) > 0; }

    // Both lists run from the left column to the right, each column from the ground up.
    std::vector<Cell> WhereCanAdd() const;
    std::vector<Cell> WhereCanUpgrade(int highestLevel) const;
    // The next free cell of a column that stands on a new block; none is (0, 0). A column that can only begin beside
    // such a one tells a place just above the ground.
    Vec2 CheckIfCanAddAt(int column) const;

    std::vector<Cell> Blocks() const;
    bool IsEmpty() const { return Blocks().empty(); }
    int GroundWidth() const;
    int HighestRow() const;
    // Halfway between the outermost ground blocks, in columns.
    float MiddleColumn() const;

    // The first free cell above each column gets its roof.
    void MarkRoofs();
    void ClearRoofs();

private:
    bool CanAddAt(Cell cell) const;
    bool HasTwoStoreys(int column) const;

    std::array<std::array<int, size>, size> levels{};
};
