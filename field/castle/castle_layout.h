#pragma once

#include <memory>
#include <vector>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_grid.h"

// Where every picture of a castle goes. One block is one unit; x = 0 is the middle of the ground row, y = 0 the
// middle of its blocks. It reads the grid with its roofs marked.
struct CastleLayout {
    using Picture = std::shared_ptr<const Sprite>;

    struct Piece {
        CastleGrid::Cell cell;
        Picture sprite;
        Vec2 position;
        int order = 0;  // higher ones lie in front
        float scale = 1;
        Picture rim;  // shown in black behind the castle, a little larger
        enum Kind { Block, Topper, Window } kind = Block;
    };
    struct Bound {
        CastleGrid::Cell cell;
        Vec2 position;
    };

    // Without a catalogue of pictures only the places are known.
    CastleLayout(const CastleGrid& grid, PlayingSide side, const CastleBuildElements* art);

    std::vector<Piece> pieces;
    std::vector<Bound> bounds;  // points at the castle's rim; the camera and the battle measure it by them

    WallType GetWallType(int column) const;
    std::vector<AttachDirection> GetAttachDirections(CastleGrid::Cell cell, bool ignoreSideToppers) const;
    Vec2 PositionOf(CastleGrid::Cell cell) const;

private:
    void AddBlock(CastleGrid::Cell cell);
    void AddRoof(CastleGrid::Cell cell);
    void AddBounds(CastleGrid::Cell cell, float height);
    Picture Find(const CastleBuildElements::Pictures CastleBuildElements::*pictures, int level) const;
    Picture FindJoined(CastleGrid::Cell cell, WallType type, int level) const;

    const CastleGrid& grid;
    PlayingSide side;
    const CastleBuildElements* art;
};
