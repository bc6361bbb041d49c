#pragma once
#include <memory>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/ref.h"
#include "engine/physics/layers.h"

class SceneObject;
struct ProjectileData;

// How lasers, drones and orbs burn a point: a hole in the walls, and the full damage for every unit in reach.
struct BeamStrike {
    enum class Kind { AirLaser, DirectLaser, Drone, MageOrb };

    Kind kind = Kind::AirLaser;
    Ref<SceneObject> source;
    std::shared_ptr<ProjectileData> data;
    PlayingSide side = PlayingSide::Player;
    LayerMask castleMask = 0;
    float radius = 0, damage = 0;
    Vec2 direction;  // of a direct laser

    void At(Vec2 target) const;
};
