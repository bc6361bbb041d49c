/*
 * Assembles the things that shots and strikes let loose: cockroaches, ivy, a pirate ship, ice
 * tiles and flames. AddReleases stores the templates in the two controllers and looks up the
 * projectiles for the strikes by name, so the projectile data must be loaded and the mage's orb
 * built before it runs. AddFlames works apart from it and fills the flamethrower's pool, if there
 * is one.
 */
#include "scenes/shots/releases.h"

#include "engine/particles/particle_system.h"
#include "engine/physics/circle_collider.h"
#include "field/battlefield/hexa_array.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/cockroach_projectile.h"
#include "field/combat/shots/flame_projectile.h"
#include "field/combat/shots/flamethrower_pooling_controller.h"
#include "field/combat/shots/pirate_ship.h"
#include "field/combat/shots/poison_ivy_projectile.h"

namespace {

constexpr int inFrontOfCastles = 44;
using Property = AnimationClip::Property;

// Unlike the helper of the same name for power-ups, this one expects the full sprite path,
// including the folder.
Ref<SpriteRenderer> AddPicture(Ref<SceneObject> parent, const char* name, const std::string& sprite, int order,
                               Vec2 at = {}, float scale = 1) {
    auto picture = SceneObject::Create(name, parent)->Add<SpriteRenderer>();
    picture->SetSprite(Sprite::Find(sprite));
    picture->order = order;
    picture->Place().SetLocalPosition(at);
    picture->Place().SetLocalScale(Vec3::One() * scale);
    return picture;
}

// Does not make the particles play by themselves. Callers set playsWhenEnabled for lasting effects
// such as leaves and clouds, and leave it alone for the muzzle flash and the fire.
Ref<ParticleSystem> AddParticles(Ref<SceneObject> parent, const char* name, const Emitter& emitter, int order) {
    auto object = SceneObject::Create(name, parent);
    auto particles = object->Add<ParticleSystem>();
    particles->emitter = emitter;
    object->Add<ParticleRenderer>()->order = order;
    return particles;
}

// ---- Cockroaches scurry, stop, and spread their wings

std::shared_ptr<const AnimationSet> RoachMoves() {
    // One loop of 0.16 seconds sways the body once between -9 and 9 degrees and stretches it
    // twice, at 0.04 and 0.12. First and last keys are equal, so the loop closes without a jerk.
    AnimationClip run{.name = "Run", .length = 0.16f, .isLooping = true, .tracks = {}};
    run.tracks = {
        {"Body", Property::Angle, Curve::Through({{0, -9}, {0.08f, 9}, {0.16f, -9}})},
        {"Body", Property::ScaleY, Curve::Through({{0, 1}, {0.04f, 1.08f}, {0.08f, 1}, {0.12f, 1.08f}, {0.16f, 1}})}};
    AnimationClip still{.name = "Still", .length = 0.2f, .tracks = {}};
    AnimationClip open{.name = "Open", .length = 0.35f, .tracks = {}};
    // The wings swing out to 70 degrees and settle back to 58, mirrored left and right, while the
    // body widens by a quarter.
    open.tracks = {{"WingL", Property::Angle, Curve::Through({{0, 0}, {0.2f, 70}, {0.35f, 58}})},
                   {"WingR", Property::Angle, Curve::Through({{0, 0}, {0.2f, -70}, {0.35f, -58}})},
                   {"Body", Property::ScaleX, Curve::Through({{0, 1}, {0.35f, 1.25f}})}};
    using Condition = AnimationRule::Condition;
    auto moves = std::make_shared<AnimationSet>();
    moves->clips = {still, run, open};
    // Move is matched at both 0 and 1, so one of its rules can hold at the same time as OpenUp.
    // Open is therefore listed ahead of them.
    moves->rules = {{.clip = "Open", .conditions = {{"OpenUp", Condition::Equals, 1}}},
                    {.clip = "Run", .conditions = {{"Move", Condition::Equals, 1}}},
                    {.clip = "Still", .conditions = {{"Move", Condition::Equals, 0}}}};
    // Kept short, since a run loop lasts only 0.16 seconds and a long blend would smear it.
    moves->blendSeconds = 0.05f;
    return moves;
}

// The clips find their targets by the names "Body", "WingL" and "WingR", so these must match
// RoachMoves. The wings hang under the body and so sway and stretch along with it.
Ref<SceneObject> MakeRoach(Ref<SceneObject> parent) {
    auto roach = SceneObject::Create("Cockroach", parent);
    auto body = AddPicture(roach, "Body", "projectiles/roach", inFrontOfCastles, {}, 1.15f)->Object();
    AddPicture(body, "WingR", "projectiles/roach_wing", inFrontOfCastles + 1, {0.05f, -0.05f});
    auto left = AddPicture(body, "WingL", "projectiles/roach_wing", inFrontOfCastles + 1, {-0.05f, -0.05f});
    left->SetFlipped(true, false);
    auto mind = roach->Add<CockroachProjectile>();
    mind->anim = roach->Add<Animator>();
    mind->anim->Use(RoachMoves());
    return roach;
}

// ---- Ivy

Ref<SceneObject> MakeIvy(Ref<SceneObject> parent) {
    // The line renderer and the behaviour share one object, while the two ends are children with a
    // head and falling leaves each. The heads cover the leaves, and the leaves cover the vine.
    auto object = SceneObject::Create("PoisonIvy", parent);
    auto vine = object->Add<LineRenderer>();
    vine->sprite = Sprite::Find("projectiles/vine");
    vine->width = 0.3f;
    vine->order = inFrontOfCastles;
    auto ivy = object->Add<PoisonIvyProjectile>();
    ivy->phaseSpeed = 4;
    ivy->amplitude = 0.4f;
    const Emitter leaves{.picture = "effects/leaf",
                         .isLooping = true,
                         .rate = 24,
                         .shape = Emitter::Shape::Disc,
                         .radius = 0.3f,
                         .life = {0.5f, 0.9f},
                         .speed = {0.2f, 1},
                         .size = {0.2f, 0.42f},
                         .angle = {0, 360},
                         .spin = {-200, 200},
                         .tintFrom = Color::Hex(0x6CC24A),
                         .tintTo = Color::Hex(0x3E8F3A),
                         .gravity = 1.5f,
                         .sizeOverLife = Curve::Linear(0, 1, 1, 0)};
    // Walks over the addresses of the two fields, so that each new object is written into the ivy
    // itself and not into a copy.
    for (auto* end : {&ivy->PointA, &ivy->PointB}) {
        *end = SceneObject::Create("End", object);
        AddParticles(*end, "Leaves", leaves, inFrontOfCastles + 1)->playsWhenEnabled = true;
        AddPicture(*end, "Head", "projectiles/ivy_head", inFrontOfCastles + 2);
    }
    return object;
}

// ---- The ship

Ref<SceneObject> MakeShip(Ref<SceneObject> parent) {
    auto object = SceneObject::Create("PirateShip", parent);
    auto ship = object->Add<PirateShip>();
    // Looked up once while the template is built, so the cannonball's data has to be known by
    // then.
    ship->cannonballProjectile = ProjectileData::Find("PirateCannonball");
    for (float x : {-0.55f, 0.f, 0.55f}) {
        // The cannons are drawn one order below the hull, which hides whatever of them overlaps
        // it. The tilt set below is x * 12, so the outer two lean 6.6 degrees in opposite senses
        // and the middle one hangs straight.
        auto cannon = AddPicture(object, "Cannon", "projectiles/ship_cannon", inFrontOfCastles, {x, -0.92f}, 0.55f);
        // Upside down in the picture: the muzzle looks away from the deck.
        cannon->Place().SetLocalAngle(x * 12);
        cannon->SetFlipped(false, true);
        // Lies inside the scaled cannon, so -0.5 becomes -0.275 in the ship's space. The middle
        // muzzle ends up at -0.92 - 0.275 = -1.195.
        SceneObject::Create("Muzzle", cannon->Object())->transform.SetLocalPosition({0, -0.5f});
        ship->cannons.push_back(cannon->Object());
    }
    AddPicture(object, "Hull", "projectiles/pirate_ship", inFrontOfCastles + 1);
    // A flat box of mist 1.9 wide along the underside, drawn over hull and cannons so that the
    // ship seems to ride on it.
    const Emitter cloud{.picture = "effects/smoke",
                        .isLooping = true,
                        .rate = 16,
                        .offset = {0, -0.85f},
                        .shape = Emitter::Shape::Box,
                        .extent = {1.9f, 0.15f},
                        .direction = -90,
                        .life = {0.7f, 1.2f},
                        .speed = {0.1f, 0.4f},
                        .size = {0.4f, 0.75f},
                        .tintFrom = Color::White(),
                        .tintTo = Color::Hex(0xDDEBFF),
                        .colorOverLife = Gradient(Color::White().WithAlpha(0.6f), Color::White().WithAlpha(0))};
    AddParticles(object, "Clouds", cloud, inFrontOfCastles + 2)->playsWhenEnabled = true;
    // A single burst of 12 puffs at the start, without looping. The drag slows them soon after
    // they shoot out.
    const Emitter flash{.picture = "effects/smoke",
                        .duration = 0.2f,
                        .bursts = {{0, 12}},
                        .spread = 28,
                        .life = {0.25f, 0.55f},
                        .speed = {1.5f, 5},
                        .size = {0.3f, 0.7f},
                        .tintFrom = Color::Hex(0xFFD23C),
                        .tintTo = Color::Hex(0xFF8A2E),
                        .drag = 4,
                        .sizeOverLife = Curve::Linear(0, 1, 1, 0)};
    // One flash serves all three cannons. It doesn't start on its own, so the ship keeps it to set
    // it off.
    ship->muzzleFlash = AddParticles(object, "Muzzle flash", flash, inFrontOfCastles + 3);
    return object;
}

// ---- Ice: six-sided tiles that lie over a castle

Ref<SceneObject> MakeIce(Ref<SceneObject> parent) {
    // The tile is a template of its own beside the "Ice" object, which only refers to it as
    // hexPrefab. Tag and layer go on the tile itself, where the collider is; the picture below it
    // has neither.
    auto tile = SceneObject::Create("IceTile", parent);
    tile->tag = "Freeze";
    tile->layer = Layers::GooSplat;
    auto collider = tile->Add<CircleCollider>();
    // The radius is a little less than the hexSize of 0.36 set below.
    collider->SetCircle({}, 0.3f);
    collider->SetTrigger(true);
    AddPicture(tile, "Picture", "projectiles/ice_tile", 12)->SetColor(Color::White().WithAlpha(0.85f));

    auto object = SceneObject::Create("Ice", parent);
    auto ice = object->Add<HexaArray>();
    ice->hexPrefab = tile;
    ice->hexSize = 0.36f;
    ice->hexRadius = 4;
    // Each side has its own mask, so the ice can tell whose castle it lies on.
    ice->playerCastleMask = Blasts::SideMask(PlayingSide::Player);
    ice->enemyCastleMask = Blasts::SideMask(PlayingSide::Enemy);
    ice->projectileData = ProjectileData::Find("IceTile");
    return object;
}

}  // namespace

// The results of Find are used as they come, so these names must exist in the projectile data.
void AddReleases(ProjectileController& controller, PowerUpsController& strikes, Ref<SceneObject> templates) {
    controller.cockroach = MakeRoach(templates);
    controller.poisonIvy = MakeIvy(templates);
    strikes.pirateShip = MakeShip(templates);
    strikes.freezeHexGO = MakeIce(templates);
    // Takes the template as it is at this moment. If the orb's gObject were assigned only later,
    // this field would keep the earlier value.
    strikes.mageOrb = ProjectileData::Find("MageOrb")->gObject;
    strikes.mageProjectile = ProjectileData::Find("MageOrb");
    strikes.meteorProjectile = ProjectileData::Find("Meteor");
    // Both fields share the same bomb, so a change to its data affects either kind of air strike.
    strikes.airStrikeProjectile = strikes.airStrikeUnitProjectile = ProjectileData::Find("AirStrikeBomb");
    strikes.airLaserProjectile = ProjectileData::Find("OverheadLaser");
    strikes.spikeHelperProjectile = ProjectileData::Find("SpikeHelper");
    for (const char* toy : {"toy_bear", "toy_drum", "toy_duck", "toy_top"})
        strikes.toySprites.push_back(Sprite::Find(std::string("projectiles/") + toy));
}

void AddFlames(Ref<SceneObject> controllers, Ref<SceneObject> templates) {
    // Inactive objects are searched too, since the pool may be switched off while the scene is
    // being built. Without a pool nothing is created.
    auto pool = controllers->GetInChildren<FlamethrowerPoolingController>(SceneObject::Inactive::Included);
    if (!pool) return;
    auto object = SceneObject::Create("Flame", templates);
    auto flame = object->Add<FlameProjectile>();
    flame->spriteRend = AddPicture(object, "Picture", "projectiles/flame_1", inFrontOfCastles, {}, 0.9f);
    // Not looping and not started here: the flame keeps this system as fireBallObject. It turns
    // from orange to a smoky tone while it shrinks and fades.
    const Emitter fire{.picture = "effects/smoke",
                       .rate = 14,
                       .life = {0.2f, 0.4f},
                       .speed = {0, 0.6f},
                       .size = {0.2f, 0.5f},
                       .tintFrom = Color::Hex(0xFF8A2E),
                       .tintTo = Color::Hex(0x5C4A58),
                       .sizeOverLife = Curve::Linear(0, 1, 1, 0.3f),
                       .colorOverLife = Gradient(Color::White().WithAlpha(0.7f), Color::White().WithAlpha(0))};
    flame->fireBallObject = AddParticles(object, "Fire", fire, inFrontOfCastles - 1);
    object->SetLayerOfTree(Layers::Projectile);
    pool->flameGO = object;
    // The template's own picture begins with the first of these two sprites.
    pool->flameSprites = {Sprite::Find("projectiles/flame_1"), Sprite::Find("projectiles/flame_2")};
    // Runs from yellow through orange at the halfway point to red.
    pool->flameColor = Gradient({{0, Color::Hex(0xFFD23C)}, {0.5f, Color::Hex(0xFF8A2E)}, {1, Color::Hex(0xFF4B2E)}});
}
