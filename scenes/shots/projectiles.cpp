#include "scenes/shots/projectiles.h"

#include "engine/draw/renderers.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/circle_collider.h"
#include "field/combat/projectile_trail.h"
#include "field/combat/shots/bard_note_projectile.h"
#include "field/combat/shots/boomerang_rotator.h"
#include "field/combat/shots/fairy_projectile.h"
#include "field/combat/shots/goo_splat_projectile.h"
#include "field/combat/shots/holy_bomb_projectile.h"
#include "field/combat/shots/infection_projectile.h"
#include "field/combat/shots/joker_projectile_helper.h"
#include "field/combat/shots/parachute_bomb_projectile.h"
#include "field/combat/shots/poison_cloud.h"
#include "field/combat/shots/poison_projectile.h"
#include "field/combat/shots/spike_projectile_visual.h"
#include "field/combat/units/face_velocity.h"
#include "field/combat/units/sprite_animation.h"
#include "scenes/shots/light_shots.h"

namespace {

constexpr int inFrontOfCastles = 40;
constexpr float pictureScale = 1.25f;

enum class Turning { Ahead, Tumbling, Whirling, Upright };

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
        {"Robot", {Turning::Ahead, Color::Hex(0xFF9A4A), "effects/dot", 0.36f, true}},
        {"NapalmDrop", {Turning::Upright, Color::Hex(0xFF6A2E), "effects/flame", 0.4f}},
        {"Infection", {Turning::Tumbling, Color::Hex(0x8BE04A), "effects/bubble", 0.34f}},
        {"AirStrike", {Turning::Tumbling, Color::Hex(0xFF5A4A), "effects/smoke", 0.55f}},
        {"AirStrikeBomb", {Turning::Ahead, Color::Hex(0xC9C4D9), "effects/smoke", 0.34f}},
        {"Vampire", {Turning::Upright, Color::Hex(0xE0345A), "effects/droplet", 0.3f}},
        {"Cockroach", {Turning::Tumbling, Color::Hex(0xB98A5E), "effects/leaf", 0.3f}},
        {"PoisonIvy", {Turning::Tumbling, Color::Hex(0x6CC24A), "effects/leaf", 0.4f}},
        {"Bard", {Turning::Upright, Color::Hex(0xFFC93C), "effects/note", 0.42f}},
        {"AirLaser", {Turning::Tumbling, Color::Hex(0x7FE3FF), "effects/spark", 0.4f}},
        {"Joker", {Turning::Tumbling, Color::Hex(0xFF9AD5), "effects/card", 0.36f}},
        {"Pirate", {Turning::Tumbling, Color::Hex(0x7FD3A0), "effects/droplet", 0.28f}},
        {"PirateCannonball", {Turning::Tumbling, Color::Hex(0x8A85A0), "effects/smoke", 0.36f}},
        {"Graviter", {Turning::Upright, Color::Hex(0x9A7AFF), "effects/ring", 0.5f}},
        {"IceBlasterProjectile", {Turning::Ahead, Color::Hex(0xBFEFFF), "effects/flake", 0.4f}},
        {"IceBall", {Turning::Ahead, Color::Hex(0xBFEFFF), "effects/flake", 0.4f}},
        {"Spike", {Turning::Tumbling, Color::Hex(0xFF8A7A), "effects/dot", 0.3f}},
        {"SpikeHelper", {Turning::Ahead, Color::Hex(0xD9E4EE), "effects/dot", 0.18f}},
        {"Santa", {Turning::Tumbling, Color::White(), "effects/flake", 0.4f}},
        {"Holy Bomb", {Turning::Upright, Color::Hex(0xFFE27A), "effects/star", 0.34f}},
        {"HolyBombShard", {Turning::Whirling, Color::Hex(0xFFE27A), "effects/spark", 0.3f}},
        {"Fairy", {Turning::Upright, Color::Hex(0xFFB8E6), "effects/star", 0.36f}},
        {"FairySecondary", {Turning::Tumbling, Color::Hex(0xFFD6F0), "effects/spark", 0.24f}},
        {"Mage", {Turning::Ahead, Color::Hex(0x9A7AFF), "effects/star", 0.36f}},
        {"Burster", {Turning::Ahead, Color::Hex(0xFFE27A), "effects/spark", 0.4f}},
        {"Meteor", {Turning::Tumbling, Color::Hex(0xFF7A2E), "effects/flame", 0.9f, true}},
        {"ParachuteBomb", {Turning::Ahead, Color::Hex(0xC9C4D9), "effects/smoke", 0.4f}},
        {"GooBall", {Turning::Tumbling, Color::Hex(0x6CD94A), "effects/droplet", 0.34f}},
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

// It bounces off everything, and rolls a little.
Ref<Projectile> MakeHolyBomb(Ref<SceneObject> object) {
    auto bomb = object->Add<HolyBombProjectile>();
    bomb->collider = object->Get<CircleCollider>();
    bomb->collider->SetTrigger(false);
    bomb->collider->SetSurface(0.6f, 0.25f);
    bomb->subProjectileData = ProjectileData::Find("HolyBombShard");
    return bomb;
}

Ref<Projectile> MakeParachuteBomb(Ref<SceneObject> object, Ref<SceneObject> visual) {
    auto bomb = object->Add<ParachuteBombProjectile>();
    auto parachute = AddPicture(object, Sprite::Find("projectiles/parachute"), inFrontOfCastles - 1);
    parachute->Place().SetLocalPosition({0, 0.95f});
    bomb->parachute = parachute->Object();
    bomb->rotateTarget = visual;
    return bomb;
}

// Four spots that crawl away from where it strikes.
void AddInfection(Ref<SceneObject> object) {
    auto infection = object->Add<InfectionProjectile>();
    for (int i = 0; i < 4; ++i) {
        auto spot = SceneObject::Create("Spot", object);
        auto bubbles = spot->Add<ParticleSystem>();
        bubbles->emitter = {.picture = "effects/bubble",
                            .isLooping = true,
                            .rate = 60,
                            .shape = Emitter::Shape::Disc,
                            .radius = 0.25f,
                            .life = {0.3f, 0.7f},
                            .speed = {0.1f, 0.5f},
                            .size = {0.16f, 0.42f},
                            .tintFrom = Color::Hex(0x8BE04A),
                            .tintTo = Color::Hex(0x3E8F3A),
                            .sizeOverLife = Curve::Linear(0, 1, 1, 0.1f)};
        spot->Add<ParticleRenderer>()->order = inFrontOfCastles + 2;
        infection->particles.push_back(bubbles);
    }
}

Ref<Projectile> AddBehaviour(Ref<SceneObject> object, Ref<SceneObject> visual, const std::string& kind,
                             Ref<SceneObject> templates) {
    if (kind == "Poison Ball") {
        auto poison = object->Add<PoisonProjectile>();
        poison->posionCloudPrefab = MakePoisonCloud(templates);
        return poison;
    }
    if (kind == "Bard") return object->Add<BardNoteProjectile>();
    if (kind == "Fairy") return object->Add<FairyProjectile>();
    if (kind == "Holy Bomb") return MakeHolyBomb(object);
    if (kind == "ParachuteBomb") return MakeParachuteBomb(object, visual);
    if (kind == "GooBall") return object->Add<GooSplatProjectile>();
    return object->Add<Projectile>();
}

// Pictures that change in flight.
void AddChanges(Projectile& projectile, Ref<SpriteRenderer> picture, const std::string& kind) {
    if (kind == "Joker") {
        auto cards = projectile.Object()->Add<JokerProjectileHelper>();
        cards->spriteRend = picture;
        for (const char* card : {"projectiles/card_1", "projectiles/card_3", "projectiles/card_5"})
            cards->projectileSprites.push_back(Sprite::Find(card));
    } else if (kind == "Spike") {
        auto spikes = projectile.Object()->Add<SpikeProjectileVisual>();
        spikes->spriteRend = picture;
        spikes->triggeredVisual = Sprite::Find("projectiles/spike_open");
    } else if (kind == "Napalm") {
        projectile.napalmProjectileData = ProjectileData::Find("NapalmDrop");
        projectile.napalmHatchOpenSprite = Sprite::Find("projectiles/rocket_open");
    } else if (kind == "Infection") {
        AddInfection(projectile.Object());
    }
}

// The helpers' shots grow by another rule than those of the units.
void MakeHelpersShot(Projectile& projectile, const std::string& kind) {
    if (kind != "HelperCannon" && kind != "ParachuteBomb" && kind != "IceBall" && kind != "GooBall") return;
    projectile.isHelperProjectile = true;
    projectile.explosionRadiusIncreasePerLevelForHelper = 0.08f;
    projectile.slideOnGround = kind == "IceBall";
}

void Turn(Ref<SceneObject> object, Ref<SceneObject> visual, Ref<SpriteRenderer> picture, Turning turning) {
    if (turning == Turning::Ahead) {
        object->Add<FaceVelocity>()->rotateTarget = visual;
    } else if (turning == Turning::Tumbling || turning == Turning::Whirling) {
        auto rotator = picture->Object()->Add<BoomerangRotator>();
        rotator->speed = turning == Turning::Whirling ? 900 : 300;
    }
}

}  // namespace

Ref<SceneObject> MakeProjectile(const ProjectileData& data, Ref<SceneObject> parent) {
    const std::string& kind = data.projectileName;
    if (auto light = MakeLightShot(data, parent)) return light;
    const Flight& flight = FlightOf(kind);
    auto object = SceneObject::Create(kind, parent);
    auto visual = SceneObject::Create("Visual", object);
    object->Add<RigidBody>()->SetContinuous(true);
    auto collider = object->Add<CircleCollider>();
    collider->SetCircle({}, data.checkerDistance);
    // What it strikes is found by its own probing, and nothing pushes it from its way.
    collider->SetTrigger(true);

    auto projectile = AddBehaviour(object, visual, kind, parent);
    projectile->projectileVisual = visual;
    projectile->trailParticles = {AddTrail(object, flight)};
    if (flight.smokes) object->Add<ProjectileTrail>();

    visual->transform.SetLocalScale({pictureScale, pictureScale, 1});
    auto picture = AddPicture(visual, data.unitIcon, inFrontOfCastles);
    if (kind == "Crow") MakeCrow(object, visual);
    AddChanges(*projectile, picture, kind);
    MakeHelpersShot(*projectile, kind);
    Turn(object, visual, picture, flight.turning);
    projectile->shouldFlipVisualForEnemy = flight.turning == Turning::Ahead;
    object->SetLayerOfTree(Layers::Projectile);
    return object;
}

void ConnectProjectiles() {
    auto fairy = ProjectileData::Find("Fairy")->gObject->Get<FairyProjectile>();
    fairy->secondaryProjectileData = ProjectileData::Find("FairySecondary");
    fairy->secondaryProjectile = fairy->secondaryProjectileData->gObject;
    auto bomb = ProjectileData::Find("Holy Bomb")->gObject->Get<HolyBombProjectile>();
    bomb->subProjectilePrefab = bomb->subProjectileData->gObject;
}
