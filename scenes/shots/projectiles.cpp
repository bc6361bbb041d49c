#include "scenes/shots/projectiles.h"

#include "combat/boomerang_rotator.h"
#include "combat/face_velocity.h"
#include "combat/poison_cloud.h"
#include "combat/poison_projectile.h"
#include "combat/projectile_trail.h"
#include "combat/sprite_animation.h"
#include "engine/draw/renderers.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/circle_collider.h"

namespace {

constexpr int inFrontOfCastles = 40;
constexpr float pictureScale = 1.25f;

enum class Turning { Ahead, Tumbling, Whirling };

// How a kind flies, for the eye.
struct Flight {
    Turning turning = Turning::Tumbling;
    Color trail = Color::White();
    const char* trailPicture = "effects/dot";
    float trailSize = 0.3f;
    bool smokes = false;
};

const Flight& FlightOf(const std::string& kind) {
    static const std::map<std::string, Flight> flights{
        {"WreckerBomb", {Turning::Ahead, Color::Hex(0xFFB02E), "effects/dot", 0.5f, true}},
        {"ScoutBall", {Turning::Tumbling, Color::Hex(0xE8E2F2), "effects/dot", 0.22f}},
        {"Cannonball", {Turning::Tumbling, Color::Hex(0x8A85A0), "effects/smoke", 0.45f, true}},
        {"Crow", {Turning::Ahead, Color::Hex(0x564C8A), "effects/feather", 0.4f}},
        {"Breacher", {Turning::Ahead, Color::Hex(0x6FE0FF), "effects/dot", 0.32f}},
        {"Napalm", {Turning::Ahead, Color::Hex(0xFF8A2E), "effects/dot", 0.45f, true}},
        {"Poison Ball", {Turning::Tumbling, Color::Hex(0x8BE04A), "effects/bubble", 0.35f}},
        {"Barrager Ball", {Turning::Tumbling, Color::Hex(0xFF9A4A), "effects/dot", 0.24f}},
        {"BurrowerProjectile", {Turning::Ahead, Color::Hex(0xB98A5E), "effects/smoke", 0.5f}},
        {"Boomerang", {Turning::Whirling, Color::Hex(0xFFF6E5), "effects/dot", 0.3f}},
        {"Vulcany", {Turning::Tumbling, Color::Hex(0xFF6A2E), "effects/dot", 0.42f}},
        {"Confuser", {Turning::Tumbling, Color::Hex(0xE3B8FF), "effects/star", 0.4f}},
        {"Sniper Ball", {Turning::Ahead, Color::Hex(0x9AE4FF), "effects/dot", 0.2f}},
        {"Robot", {Turning::Ahead, Color::Hex(0x9AE4FF), "effects/dot", 0.28f}},
    };
    static const Flight usual;
    auto found = flights.find(kind);
    return found == flights.end() ? usual : found->second;
}

Ref<SpriteRenderer> AddPicture(Ref<SceneObject> parent, std::shared_ptr<const Sprite> sprite, int order) {
    auto picture = SceneObject::Create("Picture", parent)->Add<SpriteRenderer>();
    picture->SetSprite(std::move(sprite));
    picture->order = order;
    return picture;
}

// A crow flies in waves around its path, three units high as seen from an object that is this much smaller.
void MakeCrow(Ref<SceneObject> object, Ref<SceneObject> visual) {
    constexpr float scale = 0.35f;
    object->transform.SetLocalScale({scale, scale, 1});
    visual->transform.SetLocalScale({pictureScale / scale, pictureScale / scale, 1});
    object->Child("Trail")->SetParent(visual, SceneObject::Keep::LocalPlace);

    auto wings = SceneObject::Create("Wings", visual);
    wings->transform.SetLocalPosition({-0.05f, 0.08f});
    for (float stroke : {1.f, 0.35f, -0.7f, 0.35f})
        AddPicture(wings, Sprite::Find("projectiles/crow_wing"), inFrontOfCastles + 1)
            ->Place()
            .SetLocalScale({1, stroke, 1});
    wings->Add<SpriteAnimation>()->secondsPerFrame = 0.07f;
}

Ref<ParticleSystem> AddTrail(Ref<SceneObject> projectile, const Flight& flight) {
    auto object = SceneObject::Create("Trail", projectile);
    auto trail = object->Add<ParticleSystem>();
    object->Add<ParticleRenderer>()->order = inFrontOfCastles - 1;
    Emitter& emitter = trail->emitter;
    emitter.picture = flight.trailPicture;
    emitter.isLooping = true;
    emitter.rate = 45;
    emitter.shape = Emitter::Shape::Disc;
    emitter.radius = 0.06f;
    emitter.life = {0.35f, 0.6f};
    emitter.speed = {0, 0.3f};
    emitter.size = {flight.trailSize * 0.8f, flight.trailSize * 1.2f};
    emitter.angle = {0, 360};
    emitter.tintFrom = emitter.tintTo = flight.trail;
    emitter.sizeOverLife = Curve::Linear(0, 1, 1, 0.15f);
    emitter.colorOverLife = Gradient(Color::White().WithAlpha(0.85f), Color::White().WithAlpha(0));
    trail->playsWhenEnabled = true;
    return trail;
}

Ref<SceneObject> MakePoisonCloud(Ref<SceneObject> parent) {
    auto cloud = SceneObject::Create("PoisonCloud", parent);
    cloud->Add<PoisonCloud>();
    AddPicture(cloud, Sprite::Find("projectiles/poison_cloud"), inFrontOfCastles - 2);
    return cloud;
}

Ref<Projectile> AddBehaviour(Ref<SceneObject> object, const std::string& kind, Ref<SceneObject> templates) {
    if (kind != "Poison Ball") return object->Add<Projectile>();
    auto poison = object->Add<PoisonProjectile>();
    poison->posionCloudPrefab = MakePoisonCloud(templates);
    return poison;
}

}  // namespace

Ref<SceneObject> MakeProjectile(const ProjectileData& data, Ref<SceneObject> parent) {
    const std::string& kind = data.projectileName;
    const Flight& flight = FlightOf(kind);
    auto object = SceneObject::Create(kind, parent);
    auto visual = SceneObject::Create("Visual", object);
    object->Add<RigidBody>()->SetContinuous(true);
    auto collider = object->Add<CircleCollider>();
    collider->SetCircle({}, data.checkerDistance);
    // What it strikes is found by its own probing, and nothing pushes it from its way.
    collider->SetTrigger(true);

    auto projectile = AddBehaviour(object, kind, parent);
    projectile->projectileVisual = visual;
    projectile->trailParticles = {AddTrail(object, flight)};
    if (flight.smokes) object->Add<ProjectileTrail>();

    visual->transform.SetLocalScale({pictureScale, pictureScale, 1});
    auto picture = AddPicture(visual, data.unitIcon, inFrontOfCastles);
    if (kind == "Crow") MakeCrow(object, visual);
    if (flight.turning == Turning::Ahead) {
        object->Add<FaceVelocity>()->rotateTarget = visual;
    } else {
        auto rotator = picture->Object()->Add<BoomerangRotator>();
        rotator->speed = flight.turning == Turning::Whirling ? 900 : 300;
    }
    object->SetLayerOfTree(Layers::Projectile);
    return object;
}
