#include "field/bots/trajectory_controller.h"

#include "engine/physics/physics.h"

std::vector<Vec2> TrajectoryController::GetTrajectorySegments2D(Vec2 origin, Vec2 direction, float speed,
                                                                int segmentCount, float timeStep,
                                                                float gravityMultiplier) {
    Vec2 velocity = direction.Normalized() * speed, gravity = Physics::World().gravity * gravityMultiplier;
    std::vector<Vec2> points;
    for (int i = 0; i < segmentCount; ++i) {
        float time = timeStep * float(i);
        points.push_back(origin + velocity * time + gravity * (0.5f * time * time));
    }
    return points;
}
