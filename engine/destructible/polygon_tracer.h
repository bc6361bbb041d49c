#pragma once
#include <vector>

#include "engine/destructible/alpha_mask.h"
#include "engine/destructible/pixel_rect.h"
#include "engine/math/vector.h"

// Turns the solid pixels of a mask into polygons, for colliders.
//
// The mask is traced in square cells, so that a shot only costs the cells it touches.
// Neighbouring cells meet without a gap. The polygons run counterclockwise and have neither
// holes nor crossings; points that hardly matter are left out.
class PolygonTracer {
public:
    using Polygon = std::vector<Vec2>;  // in pixels of the mask

    PolygonTracer(const AlphaMask& mask, int cellSize);

    int CellCount() const { return columns * rows; }
    // The cells that must be traced again after these pixels have changed.
    std::vector<int> CellsTouchedBy(PixelRect changed) const;
    std::vector<Polygon> Trace(int cell) const;

private:
    const AlphaMask& mask;
    int cellSize, columns, rows;
};
