#pragma once
#include <optional>

#include "engine/math/vector.h"

// The way that an opponent's shot will probably take. The real one draws its own strength.
struct PredictedPath {
    Vec2 start, velocity;
    float fall;  // units/s²; below 0 it falls upwards
    float slip;  // degrees by which such a shot leaves beside its aim, on average

    // For a unit of the enemy's roster. None when it can't reach the target.
    static std::optional<PredictedPath> Of(Vec2 start, Vec2 target, int unitIndex);

    // None when it never comes by there.
    std::optional<float> TimeTo(float x) const;
    float HeightAfter(float time) const { return start.y + velocity.y * time - 0.5f * fall * time * time; }
    std::optional<float> HeightAt(float x) const;
};
