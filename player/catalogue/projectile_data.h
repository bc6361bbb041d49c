#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/known.h"
#include "engine/draw/image.h"
#include "engine/draw/sprite.h"
#include "engine/object/scene_object.h"
#include "player/catalogue/particle_enums.h"
#include "player/catalogue/projectile_particle_enums.h"
#include "ui/feel_controller.h"

enum class SoundType;
enum class SoundTypeSecondary;

// One kind of projectile, as content/config/projectiles.json describes it. What it does in its own way, if anything, is
// a class in field/combat/shots/, by its name.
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
    ParticleEnums particleType = ParticleEnums::none;  // none: the one of the projectile instead
    ProjectileParticleEnums projectileParticleType{};
    FeelController::FeelImpact impactFeedbackType = FeelController::FeelImpact::Small;
    float radiusPerHelperLevel = 0;  // of the shots of a castle's helpers; none: a unit fires it

    // In flight, for the eye.
    enum class Turning { Tumbling, Whirling, Ahead, Upright } turning = Turning::Tumbling;
    friend constexpr Turning LastNamed(Turning) { return Turning::Upright; }
    struct Trail {
        std::string picture = "effects/dot";
        Color tint = Color::White();
        float size = 0.3f;
        static void Fields(auto& field) {
            field("picture", &Trail::picture, Known::Picture)("tint", &Trail::tint)("size", &Trail::size);
        }
    } trail;
    bool smokes = false;

    using Sound = std::variant<SoundType, SoundTypeSecondary>;
    struct Sounds {
        std::vector<Sound> shot;    // once, when a unit fires; none: like a missile
        std::vector<Sound> launch;  // of each projectile
        std::vector<Sound> end;     // none: the usual blast
        bool isMelody = false;      // each on another note
        static void Fields(auto& field) {
            field("shot", &Sounds::shot)("launch", &Sounds::launch)("end", &Sounds::end);
            field("isMelody", &Sounds::isMelody);
        }
    } sounds;

    // The shared record of this name. Where one is missing, the log tells it, and any other flies in its place.
    static std::shared_ptr<ProjectileData> Find(const std::string& name);
    static const std::map<std::string, std::shared_ptr<ProjectileData>>& All();

    float LaunchSpeed(float impulse) const { return impulse / std::max(mass, 0.0001f); }
};
