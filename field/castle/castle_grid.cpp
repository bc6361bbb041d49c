#include "field/castle/castle_grid.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

namespace {

constexpr int middleColumn = 11;
constexpr int bodyReach = 2;  // columns of the main body on each side of the middle one
constexpr int middleHeight = 5;

}  // namespace

CastleGrid CastleGrid::NewGame() {
    CastleGrid grid;
    for (Cell cell : {Cell{10, 0}, Cell{11, 0}, Cell{10, 1}, Cell{11, 1}}) grid.Set(cell, 1);
    return grid;
}

CastleGrid CastleGrid::FromRows(const Rows& rows, int highestLevel) {
    CastleGrid grid;
    for (int row = 0; row < std::min<int>(size, rows.size()); ++row)
        for (int column = 0; column < std::min<int>(size, rows[row].size()); ++column)
            grid.levels[row][column] = std::clamp(rows[row][column], empty, highestLevel);
    return grid;
}

CastleGrid::Rows CastleGrid::ToRows() const {
    Rows rows(size, std::vector<int>(size, empty));
    for (Cell cell : Blocks()) rows[cell.row][cell.column] = At(cell);
    return rows;
}

bool CastleGrid::IsInside(Cell cell) {
    return cell.column >= 0 && cell.column < size && cell.row >= 0 && cell.row < size;
}

int CastleGrid::At(Cell cell) const { return IsInside(cell) ? levels[cell.row][cell.column] : empty; }

void CastleGrid::Set(Cell cell, int level) {
    if (!IsInside(cell)) throw std::out_of_range("CastleGrid: the cell lies outside the grid");
    levels[cell.row][cell.column] = level;
}

std::vector<CastleGrid::Cell> CastleGrid::WhereCanAdd() const {
    std::vector<Cell> cells;
    for (int column = 0; column < size; ++column)
        for (int row = 0; row < middleHeight; ++row)
            if (CanAddAt({column, row})) cells.push_back({column, row});
    return cells;
}

std::vector<CastleGrid::Cell> CastleGrid::WhereCanUpgrade(int highestLevel) const {
    std::vector<Cell> cells = Blocks();
    std::erase_if(cells, [&](Cell cell) { return At(cell) >= highestLevel; });
    return cells;
}

Vec2 CastleGrid::CheckIfCanAddAt(int column) const {
    constexpr float aboveGround = 0.25f;
    const int fromMiddle = std::abs(column - middleColumn);
    const auto isNew = [&](int beside) { return At({beside, 0}) == 1; };
    if (fromMiddle > bodyReach) return {};
    if (!isNew(column)) return isNew(column + 1) || isNew(column - 1) ? Vec2(float(column), aboveGround) : Vec2();
    for (int row = 0; row < middleHeight - fromMiddle; ++row)
        if (At({column, row}) == empty) return {float(column), float(row)};
    return {};
}

std::vector<CastleGrid::Cell> CastleGrid::Blocks() const {
    std::vector<Cell> cells;
    for (int column = 0; column < size; ++column)
        for (int row = 0; row < size; ++row)
            if (HasBlock({column, row})) cells.push_back({column, row});
    return cells;
}

int CastleGrid::GroundWidth() const {
    return std::count_if(levels[0].begin(), levels[0].end(), [](int level) { return level > 0; });
}

int CastleGrid::HighestRow() const {
    int highest = 0;
    for (Cell cell : Blocks()) highest = std::max(highest, cell.row);
    return highest;
}

float CastleGrid::MiddleColumn() const {
    const auto isBlock = [](int level) { return level > 0; };
    const auto& ground = levels[0];
    const int first = std::find_if(ground.begin(), ground.end(), isBlock) - ground.begin();
    const int last = size - 1 - (std::find_if(ground.rbegin(), ground.rend(), isBlock) - ground.rbegin());
    return first < size ? (first + last) * 0.5f : -0.5f;
}

void CastleGrid::MarkRoofs() {
    ClearRoofs();
    for (Cell block : Blocks()) {
        const Cell above{block.column, block.row + 1};
        if (IsInside(above) && At(above) == empty) Set(above, roof);
    }
}

void CastleGrid::ClearRoofs() {
    for (auto& row : levels) std::replace(row.begin(), row.end(), roof, empty);
}

bool CastleGrid::CanAddAt(Cell cell) const {
    const auto [column, row] = cell;
    const int fromMiddle = std::abs(column - middleColumn);

    // One bay hangs on each side of the full body, on the first floor.
    if (fromMiddle == bodyReach + 1)
        return row == 1 && At(cell) == empty && HasTwoStoreys(column < middleColumn ? column + 1 : column - 1);

    if (fromMiddle > bodyReach || row >= middleHeight - fromMiddle || HasBlock(cell)) return false;
    if (row == 0) return HasBlock({column - 1, 0}) || HasBlock({column + 1, 0});
    if (row == 1) return HasBlock({column, 0}) || HasTwoStoreys(column - 1) || HasTwoStoreys(column + 1);
    return HasBlock({column, row - 1}) && HasBlock({column, 0});
}

bool CastleGrid::HasTwoStoreys(int column) const { return HasBlock({column, 0}) && HasBlock({column, 1}); }
