/*
 * Assembles the templates of shots made of light, and the two beams these shots draw with.
 * MakeLightShot picks a builder by the projectile's name and returns null for a name it doesn't
 * know, which MakeProjectile takes as the sign to build an ordinary ball. The laser templates
 * carry only a behaviour and a target mark. The light itself comes from AddBeams, which stores it
 * in the ProjectileController.
 */
#include "scenes/shots/light_shots.h"

#include "engine/particles/particle_system.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/air_laser_projectile.h"
#include "field/combat/shots/direct_laser_shot_projectile.h"
#include "field/combat/shots/laser_shooter_projectile.h"
#include "field/combat/shots/mage_orb_projectile.h"
#include "field/combat/update_based_infinite_rotator.h"

namespace {

// Base of the drawing order for this file. A beam takes 46 to 50 (glow, core, shine, heat,
// sparks), the target mark lies above it at 51, and the drone's jet goes below at 45.
constexpr int inFrontOfCastles = 46;

Ref<SpriteRenderer> AddPicture(Ref<SceneObject> parent, const char* name, const char* sprite, int order, Vec2 at = {}) {
    auto picture = SceneObject::Create(name, parent)->Add<SpriteRenderer>();
    picture->SetSprite(Sprite::Find(sprite));
    picture->order = order;
    picture->Place().SetLocalPosition(at);
    return picture;
}

// Both ends of the gradient get the same colour, so the line is even along its length. Its points
// are not set here.
Ref<LineRenderer> AddLine(Ref<SceneObject> beam, const char* name, float width, Color color, int order) {
    auto line = SceneObject::Create(name, beam)->Add<LineRenderer>();
    line->sprite = Sprite::Find("projectiles/beam_soft");
    line->width = width;
    line->colors = Gradient(color, color);
    line->order = order;
    return line;
}

// A narrow white core over a wide tinted glow makes the beam look hot in the middle. Shine, heat
// and sparks all hang under the end object, so moving that one object carries them along.
Ref<SceneObject> MakeBeam(Ref<SceneObject> parent, const char* name, Color color) {
    auto object = SceneObject::Create(name, parent);
    auto beam = object->Add<LaserBeam>();
    beam->glow = AddLine(object, "Glow", 0.65f, color, inFrontOfCastles);
    beam->core = AddLine(object, "Core", 0.22f, Color::White(), inFrontOfCastles + 1);
    beam->end = SceneObject::Create("End", object);
    auto shine = AddPicture(beam->end, "Shine", "effects/glow", inFrontOfCastles + 2);
    shine->SetColor(color);
    shine->Place().SetLocalScale({2.6f, 2.6f, 1});
    // Same sprite as the shine but untinted and at scale 1, so it shows as a small bright spot
    // inside the 2.6 times larger coloured one.
    AddPicture(beam->end, "Heat", "effects/glow", inFrontOfCastles + 3);

    auto sparks = SceneObject::Create("Sparks", beam->end);
    auto particles = sparks->Add<ParticleSystem>();
    particles->playsWhenEnabled = true;
    // The sparks fly to all sides, shrink to nothing over their life and shift from the beam's
    // colour to white.
    particles->emitter = {.picture = "effects/spark",
                          .isLooping = true,
                          .rate = 55,
                          .spread = 180,
                          .life = {0.2f, 0.45f},
                          .speed = {2, 5.5f},
                          .size = {0.12f, 0.32f},
                          .tintFrom = color,
                          .tintTo = Color::White(),
                          .gravity = 5,
                          .pointsAhead = true,
                          .sizeOverLife = Curve::Linear(0, 1, 1, 0)};
    sparks->Add<ParticleRenderer>()->order = inFrontOfCastles + 4;
    return object;
}

// The mark at the end of a beam turns while it travels.
template <class Beam>
Ref<SceneObject> MakeLaser(const ProjectileData& data, Ref<SceneObject> parent, Color color) {
    // Beam can be any component with a targetHolder field. DirectLaserShotProjectile and
    // AirLaserProjectile are the two used here.
    auto object = SceneObject::Create(data.projectileName, parent);
    auto laser = object->Add<Beam>();
    auto mark = AddPicture(object, "Target", "effects/target", inFrontOfCastles + 5);
    mark->SetColor(color);
    mark->Place().SetLocalScale({0.6f, 0.6f, 1});
    // The rotator sits on the mark's own object, so the projectile itself doesn't turn with it.
    mark->Object()->Add<UpdateBasedInfiniteRotator>()->secondsPerRotation = 1.5f;
    laser->targetHolder = mark->Object();
    return object;
}

// Its arms fold out before it fires.
std::shared_ptr<const AnimationSet> DroneMoves() {
    using Property = AnimationClip::Property;
    // Each pose holds constant curves, so the clips contain no movement of their own: the folding
    // comes from blending one pose into the other. The arms mirror each other, so "Open" gives
    // ArmL an angle of -38 and ArmR 38.
    const auto pose = [](const char* name, float angle, float width) {
        AnimationClip clip{.name = name, .length = 0.3f, .tracks = {}};
        clip.tracks = {{"ArmL", Property::Angle, Curve::Constant(-angle)},
                       {"ArmR", Property::Angle, Curve::Constant(angle)},
                       {"ArmL", Property::X, Curve::Constant(-width)},
                       {"ArmR", Property::X, Curve::Constant(width)}};
        return clip;
    };
    auto moves = std::make_shared<AnimationSet>();
    moves->clips = {pose("Closed", 0, 0), pose("Open", 38, 0.08f)};
    // The condition reads an animator value that is also called "Open", and the rule applies while
    // it equals 1.
    moves->rules = {{.clip = "Open", .conditions = {{"Open", AnimationRule::Condition::Equals, 1}}}};
    moves->blendSeconds = 0.3f;
    return moves;
}

// The clips from DroneMoves address the arms as "ArmL" and "ArmR", so the children of the visual
// must keep these names or the arms stay still.
Ref<SceneObject> MakeDrone(const ProjectileData& data, Ref<SceneObject> parent) {
    auto object = SceneObject::Create(data.projectileName, parent);
    object->Add<RigidBody>();
    auto drone = object->Add<LaserShooterProjectile>();
    auto visual = SceneObject::Create("Visual", object);
    drone->spriteSG = visual->Add<SortingGroup>();
    // The group is sorted as a whole at 46. The orders 0 and 1 of the pictures inside only decide
    // that the body covers the arms.
    drone->spriteSG->order = inFrontOfCastles;
    auto left = AddPicture(visual, "ArmL", "projectiles/drone_arm", 0, {-0.52f, 0.02f});
    // One arm picture serves both sides; the negative width mirrors it for the left.
    left->Place().SetLocalScale({-1, 1, 1});
    AddPicture(visual, "ArmR", "projectiles/drone_arm", 0, {0.52f, 0.02f});
    AddPicture(visual, "Body", "projectiles/drone", 1);
    drone->anim = visual->Add<Animator>();
    drone->anim->Use(DroneMoves());

    // The jet hangs beside the visual, outside its sorting group, and therefore needs an order of
    // its own to stay behind the drone. Life and speed are fixed, so each ring sinks 1 * 0.35 =
    // 0.35 units while it fades out.
    auto air = SceneObject::Create("Jet", object);
    auto jet = air->Add<ParticleSystem>();
    jet->playsWhenEnabled = true;
    jet->emitter = {.picture = "effects/ring",
                    .isLooping = true,
                    .rate = 9,
                    .offset = {0, -0.42f},
                    .direction = -90,
                    .life = {0.35f, 0.35f},
                    .speed = {1, 1},
                    .size = {0.35f, 0.4f},
                    .tintFrom = Color::Hex(0x5AF0FF),
                    .tintTo = Color::Hex(0x5AF0FF),
                    .colorOverLife = Gradient(Color::White().WithAlpha(0.8f), Color::White().WithAlpha(0))};
    air->Add<ParticleRenderer>()->order = inFrontOfCastles - 1;
    // Comes last, because the layer has to reach the children built above as well.
    object->SetLayerOfTree(Layers::Projectile);
    return object;
}

Ref<SceneObject> MakeOrb(const ProjectileData& data, Ref<SceneObject> parent) {
    auto object = SceneObject::Create(data.projectileName, parent);
    object->Add<MageOrbProjectile>();
    AddPicture(object, "Shine", "effects/glow", inFrontOfCastles)->SetColor(Color::Hex(0x9A7AFF));
    AddPicture(object, "Orb", "projectiles/mage_orb", inFrontOfCastles + 1);
    object->SetLayerOfTree(Layers::Projectile);
    return object;
}

}  // namespace

// The names are compared exactly, including case. If a kind is renamed in the data but not here,
// it falls through to null and MakeProjectile builds it as a ball.
Ref<SceneObject> MakeLightShot(const ProjectileData& data, Ref<SceneObject> parent) {
    const std::string& kind = data.projectileName;
    if (kind == "DirectLaser") return MakeLaser<DirectLaserShotProjectile>(data, parent, Color::Hex(0xFF6AD5));
    if (kind == "OverheadLaser") return MakeLaser<AirLaserProjectile>(data, parent, Color::Hex(0x7FE3FF));
    if (kind == "LaserMan") return MakeDrone(data, parent);
    if (kind == "MageOrb") return MakeOrb(data, parent);
    return nullptr;
}

// The two beams differ only in name and colour: one for the direct laser, one for the drone.
void AddBeams(ProjectileController& controller, Ref<SceneObject> templates) {
    controller.directLaser = MakeBeam(templates, "Beam", Color::Hex(0xE05AFF));
    controller.laserManLaser = MakeBeam(templates, "DroneBeam", Color::Hex(0xFF3B5C));
}
