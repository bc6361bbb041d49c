#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <string>

#include "engine/draw/image.h"
#include "engine/draw/sprite.h"
#include "engine/object/scene_object.h"
#include "ui/feel_controller.h"

enum class ParticleEnums;
enum class ProjectileParticleEnums;

// One kind of projectile, as content/config/projectiles.json describes it. The name decides what is special about it.
// All who use a kind share its record; the scene adds the template, from which each projectile is copied.
struct ProjectileData {
    std::string projectileName;
    std::string projectileDescription;
    std::shared_ptr<const Sprite> unitIcon;
    int amount = 1;                  // of projectiles in one shot
    float timeBetweenSpawn = 0.25f;  // none: all in the same frame
    Vec2 minMaxForce;                // of the launch: an impulse
    float gravityScale = 0;
    float drag = 0;
    float mass = 0;
    Vec2 minMaxAngleRandomness;  // degrees by which a launch may miss its aim
    float damage = 0;
    float explosionRadius = 0;
    Ref<SceneObject> gObject;
    float checkerDistance = 0;  // how near something must be to be hit
    std::shared_ptr<const Image> desShape;
    ParticleEnums particleType{};  // none: the one of the projectile instead
    ProjectileParticleEnums projectileParticleType{};
    FeelController::FeelImpact impactFeedbackType = FeelController::FeelImpact::Small;

    // The shared record of this name. A missing one is an error in the log, and none.
    static std::shared_ptr<ProjectileData> Find(const std::string& name);
    static const std::map<std::string, std::shared_ptr<ProjectileData>>& All();

    float LaunchSpeed(float impulse) const { return impulse / std::max(mass, 0.0001f); }
};
