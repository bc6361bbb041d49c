#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/math/vector.h"

// Cuts a simple polygon, of either winding, into triangles by clipping its ears: three
// indices for each. Points on a line and repeated points are fine; where a polygon crosses
// itself, the result covers most of it and never fails.
std::vector<uint16_t> Triangulate(std::span<const Vec2> polygon);

// Positive when the points run counter-clockwise.
float SignedArea(std::span<const Vec2> polygon);
