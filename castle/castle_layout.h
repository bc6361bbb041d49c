#pragma once

#include <string>
#include <vector>

#include "castle/castle_grid.h"
#include "engine/math/vector.h"

enum class CastleSide { Player, Enemy };

// Where every picture of a castle goes. One block is one unit; x = 0 is the middle of the ground row, y = 0 the
// middle of its blocks.
struct CastleLayout {
    struct Piece {
        std::string sprite;
        Vec2 position;
        int order = 0;  // higher ones lie in front
        float scale = 1;
        bool outlined = true;  // has a slightly larger black copy behind the castle
    };

    CastleLayout(const CastleGrid& grid, CastleSide side);

    std::vector<Piece> pieces;
    std::vector<Vec2> bounds;  // points at the castle's rim; the camera and the battle measure it by them

private:
    void AddBlock(CastleGrid::Cell cell);
    void AddRoof(CastleGrid::Cell cell);
    void AddBounds(Vec2 middle, float height);

    void MarkRoofs();
    bool IsTower(int column) const;
    unsigned JoinedSides(CastleGrid::Cell cell, bool joinsRoofs) const;
    Vec2 PositionOf(CastleGrid::Cell cell) const;

    CastleGrid grid;
    CastleSide side;
    int firstColumn = 0;
    int width = 0;
};
