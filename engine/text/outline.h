#pragma once
#include <cstdint>
#include <vector>

#include "engine/math/vector.h"

// The edge of a letter: closed curves, measured in pixels, cut into straight pieces short
// enough to look round. It turns into a distance field, from which a letter can be drawn
// sharply at any size, with an outline or a shadow.
class Outline {
public:
    void MoveTo(Vec2 to) { pen = to; }
    void LineTo(Vec2 to);
    void CurveTo(Vec2 bend, Vec2 to);
    void CurveTo(Vec2 firstBend, Vec2 secondBend, Vec2 to);

    // 127.5 on the edge, up to 255 inside and down to 0 outside, `reach` pixels away.
    struct Field {
        int left = 0, bottom = 0;  // where its lower left corner lies
        int width = 0, height = 0;
        std::vector<uint8_t> bytes;  // rows from the top
    };
    Field DistanceField(float reach) const;

private:
    struct Piece {
        Vec2 from, to;
    };
    std::vector<Piece> pieces;
    Vec2 pen;
};
