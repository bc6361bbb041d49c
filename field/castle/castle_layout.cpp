#include "field/castle/castle_layout.h"

namespace {

constexpr float rimReach = 0.6f;  // from the middle of a column to its bounds
constexpr int windowOrder = 1;
constexpr int roofOrder = 1;
constexpr int roofTopperOrder = 2;

// The roofs of the third level are flatter than the others; from the fourth on they end in a knob that the flag
// stands on.
float RoofHeight(int level) { return level == 3 ? 0.38f : 0.44f; }
float RoofTopperHeight(int level) { return level > 3 ? -0.205f : -0.28f; }

}  // namespace

CastleLayout::CastleLayout(const CastleGrid& plan, PlayingSide owner, const CastleBuildElements* pictures)
    : grid(plan), side(owner), art(pictures) {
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
    const bool hangs = !grid.HasBlock({column, 0});

    const WallType type = GetWallType(column);
    const Picture block =
        type == WallType::tower ? Find(&CastleBuildElements::towers, level) : FindJoined(cell, type, level);
    pieces.push_back({cell, block, position, 0, 1, block});
    if (isTop && type == WallType::tower) {
        const Picture window = Find(&CastleBuildElements::window, level);
        pieces.push_back({cell, window, position, windowOrder, 1, nullptr, Piece::Window});
    } else if (isTop && hangs) {
        const Picture window = Find(&CastleBuildElements::smallWindow, level);
        pieces.push_back({cell, window, position + Vec2{0, 0.12f}, windowOrder, 0.29f, nullptr, Piece::Window});
    } else if (type == WallType::wall && !hangs && row > 0 && (column + row) % 2 == 0) {
        const Picture decor = Find(&CastleBuildElements::wallDecor, level);
        pieces.push_back({cell, decor, position, windowOrder, 1, nullptr, Piece::Window});
    }

    if (isTop || hangs || row == 0) {
        AddBounds(cell, 1);
        AddBounds(cell, -0.5f);
    }
}

void CastleLayout::AddRoof(CastleGrid::Cell cell) {
    const int level = grid.At({cell.column, cell.row - 1});
    const Vec2 position = PositionOf(cell);
    if (GetWallType(cell.column) != WallType::tower) {
        const Picture topper = FindJoined(cell, WallType::topper, level);
        pieces.push_back({cell, topper, position, 0, 1, topper});
        return;
    }
    // Two sets of roofs tell the two sides apart; their rims are the same.
    const Picture roof =
        Find(side == PlayingSide::Player ? &CastleBuildElements::roofsEnemy : &CastleBuildElements::roofs, level);
    const Picture rim = Find(&CastleBuildElements::roofs, level);
    pieces.push_back({cell, roof, position + Vec2{0, RoofHeight(level)}, roofOrder, 1, rim});
    const Picture topper = Find(&CastleBuildElements::specialToppers, level);
    pieces.push_back(
        {cell, topper, position + Vec2{0, RoofTopperHeight(level)}, roofTopperOrder, 1, topper, Piece::Topper});
    AddBounds(cell, 1);
}

void CastleLayout::AddBounds(CastleGrid::Cell cell, float height) {
    bounds.push_back({cell, PositionOf(cell) + Vec2{-rimReach, height}});
    bounds.push_back({cell, PositionOf(cell) + Vec2{rimReach, height}});
}

// Towers stand at the ends, and in the middle of the widest castle. The smallest has just one, at the back.
WallType CastleLayout::GetWallType(int column) const {
    if (!grid.HasBlock({column, 0})) return grid.HasBlock({column, 1}) ? WallType::wall : WallType::none;
    const bool isLeftEnd = !grid.HasBlock({column - 1, 0}), isRightEnd = !grid.HasBlock({column + 1, 0});
    bool isTower = isLeftEnd || isRightEnd;
    if (grid.GroundWidth() == 2) isTower = side == PlayingSide::Player ? isLeftEnd : isRightEnd;
    if (grid.GroundWidth() == 5) isTower |= PositionOf({column, 0}).x == 0;
    return isTower ? WallType::tower : WallType::wall;
}

std::vector<AttachDirection> CastleLayout::GetAttachDirections(CastleGrid::Cell cell, bool ignoreSideToppers) const {
    const auto [column, row] = cell;
    const auto joins = [&](int neighbour) {
        const int level = grid.At({neighbour, row});
        return ignoreSideToppers ? level > 0 : level != CastleGrid::empty;
    };
    std::vector<AttachDirection> sides;
    if (joins(column + 1)) sides.push_back(AttachDirection::right);
    if (joins(column - 1)) sides.push_back(AttachDirection::left);
    if (grid.At({column, row + 1}) != CastleGrid::empty) sides.push_back(AttachDirection::up);
    if (row == 0 || grid.At({column, row - 1}) != CastleGrid::empty) sides.push_back(AttachDirection::down);
    return sides;
}

Vec2 CastleLayout::PositionOf(CastleGrid::Cell cell) const {
    return {cell.column - grid.MiddleColumn(), static_cast<float>(cell.row)};
}

CastleLayout::Picture CastleLayout::Find(const CastleBuildElements::Pictures CastleBuildElements::*pictures,
                                         int level) const {
    return art ? CastleBuildElements::At(art->*pictures, level - 1) : nullptr;
}

CastleLayout::Picture CastleLayout::FindJoined(CastleGrid::Cell cell, WallType type, int level) const {
    return art ? art->GetSpriteElement(GetAttachDirections(cell, type != WallType::topper), type, level - 1) : nullptr;
}
