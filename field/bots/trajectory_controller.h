#pragma once
#include <vector>

#include "core/mono_singleton.h"

// Where something thrown will come by.
class TrajectoryController : public MonoSingleton<TrajectoryController> {
public:
    // The path without drag, a point every time step; the first is the origin.
    static std::vector<Vec2> GetTrajectorySegments2D(Vec2 origin, Vec2 direction, float speed, int segmentCount,
                                                     float timeStep, float gravityMultiplier = 1);
    static std::vector<Vec2> GetTrajectorySegments2D(Vec2 origin, Vec2 direction, int segmentCount,
                                                     float cachedLastSpeed, float timeStep) {
        return GetTrajectorySegments2D(origin, direction, cachedLastSpeed, segmentCount, timeStep);
    }

protected:
    void OnInitialized() override {}
};
