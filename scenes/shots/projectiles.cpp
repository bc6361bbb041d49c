/*
 * Builds the template of one kind of projectile from its data. Shots of light are handed to
 * MakeLightShot; any other kind becomes a round trigger body with a behaviour chosen by name, a
 * trail and a picture. Physics sits on the outer object and looks on the visual inside it, so the
 * picture can turn, flip and scale without touching the collider.
 */
#include "scenes/shots/projectiles.h"

#include "engine/draw/renderers.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/circle_collider.h"
#include "field/combat/projectile_trail.h"
#include "field/combat/shots/boomerang_rotator.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/units/face_velocity.h"
#include "scenes/shots/light_shots.h"

namespace {

constexpr int inFrontOfCastles = 40;
// Enlarges only the visual; the collider's radius stays as the data gives it.
constexpr float pictureScale = 1.25f;

Ref<ParticleSystem> AddTrail(Ref<SceneObject> projectile, const ProjectileData::Trail& look) {
    auto object = SceneObject::Create("Trail", projectile);
    auto trail = object->Add<ParticleSystem>();
    object->Add<ParticleRenderer>()->order = inFrontOfCastles - 1;
    Emitter& emitter = trail->emitter;
    emitter.picture = look.picture;
    emitter.isLooping = true;
    emitter.rate = 45;
    emitter.shape = Emitter::Shape::Disc;
    emitter.radius = 0.06f;
    emitter.life = {0.35f, 0.6f};
    emitter.speed = {0, 0.3f};
    // Sizes vary by a fifth either way, so a look size of 0.5 gives puffs from 0.4 to 0.6.
    emitter.size = {look.size * 0.8f, look.size * 1.2f};
    emitter.angle = {0, 360};
    emitter.tintFrom = emitter.tintTo = look.tint;
    emitter.sizeOverLife = Curve::Linear(0, 1, 1, 0.15f);
    emitter.colorOverLife = Gradient(Color::White().WithAlpha(0.85f), Color::White().WithAlpha(0));
    trail->playsWhenEnabled = true;
    return trail;
}

// Ahead turns the whole visual along the flight, while the other two spin only the picture inside
// it, Whirling three times as fast as Tumbling. Any remaining value adds nothing.
void Turn(Ref<SceneObject> object, Ref<SceneObject> visual, Ref<SpriteRenderer> picture,
          ProjectileData::Turning turning) {
    using enum ProjectileData::Turning;
    if (turning == Ahead) {
        object->Add<FaceVelocity>()->rotateTarget = visual;
    } else if (turning == Tumbling || turning == Whirling) {
        auto rotator = picture->Object()->Add<BoomerangRotator>();
        rotator->speed = turning == Whirling ? 900 : 300;
    }
}

}  // namespace

Ref<SceneObject> MakeProjectile(const ProjectileData& data, Ref<SceneObject> parent) {
    // Must come first: once the object below exists, a shot of light would end up with two
    // templates.
    if (auto light = MakeLightShot(data, parent)) return light;
    auto object = SceneObject::Create(data.projectileName, parent);
    auto visual = SceneObject::Create("Visual", object);
    object->Add<RigidBody>()->SetContinuous(true);
    auto collider = object->Add<CircleCollider>();
    collider->SetCircle({}, data.checkerDistance);
    // What it strikes is found by its own probing, and nothing pushes it from its way.
    collider->SetTrigger(true);

    auto projectile = Shots::AddBehaviour(object, data.projectileName);
    projectile->projectileVisual = visual;
    projectile->trailParticles = {AddTrail(object, data.trail)};
    projectile->shouldFlipVisualForEnemy = data.turning == ProjectileData::Turning::Ahead;
    // A radius gain per helper level above zero is what marks a helper; there is no separate flag
    // in the data.
    projectile->isHelperProjectile = data.radiusPerHelperLevel > 0;
    projectile->explosionRadiusIncreasePerLevelForHelper = data.radiusPerHelperLevel;
    if (data.smokes) object->Add<ProjectileTrail>();

    visual->transform.SetLocalScale({pictureScale, pictureScale, 1});
    auto picture = SceneObject::Create("Picture", visual)->Add<SpriteRenderer>();
    picture->SetSprite(data.unitIcon);
    picture->order = inFrontOfCastles;
    // Called after sprite and order are set, so that what the behaviour changes on the picture is
    // not overwritten.
    projectile->Dress(picture);
    Turn(object, visual, picture, data.turning);
    object->SetLayerOfTree(Layers::Projectile);
    return object;
}
