#pragma once
#include "engine/shape/spline.h"

// Makes a line look natural again after points have been put into it. Each pass goes over the points from first to
// last.
namespace SplineRepair {

// Keeps tangents short, and close to the way to the next point.
void CullSpikesAndEscapes(Spline& line, int first, int last);
// Pulls a point that breaks the line between two near neighbours inwards.
void SoftenTinyFlatSegments(Spline& line, int first, int last);
// Moves a point that stands out a little from an even stretch halfway back.
void Smooth3PointSpikes(Spline& line, int first, int last);
// Takes out points that lie close between two neighbours that are seen within this angle.
void PruneRedundantPoints(Spline& line, float widestAngle, float farthestNeighbour);

}  // namespace SplineRepair
