/*
 * Builds the object tree of one castle and wires its components together. The rig is the root and
 * carries the ground contacts; under it hangs the sway holder, and under that the castle with its
 * manager and maker. CastleManager and CastleMaker are made first, and the helpers then hang empty
 * holders on the castle and store them in the fields of both. The drive gets its contacts early
 * but its castle late, so AddCastleRig finishes the wiring once the castle stands.
 */
#include "scenes/castle/castle_rig.h"

#include "engine/draw/material.h"
#include "engine/draw/renderers.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "field/battlefield/metaball_sdf_renderer.h"
#include "field/castle/bounds_maker.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/castle_upgrade_data.h"
#include "field/castle/damage/combine_child_sprite_renderers.h"
#include "field/castle/damage/sprite_merger_test.h"
#include "field/castle/drive/castle_movement.h"
#include "field/castle/drive/castle_sway.h"
#include "field/castle/drive/castle_sway_impulse_move.h"
#include "field/castle/drive/movement_handler.h"
#include "scenes/kit/effects.h"

namespace {

constexpr float foot = -0.5f;           // the lower edge of the ground row
constexpr float stepAboveFoot = 0.15f;  // what reaches below this stands
constexpr float contactDepth = -1.1f;
// Children of the baked object appear at a third of their size: one that is 3 units wide covers 1
// unit of the castle.
constexpr float bakedScale = 1 / 3.f;
constexpr float blastScale = 1.5f;
constexpr float smallBlastScale = 0.6f;

Ref<SceneObject> Add(const Ref<SceneObject>& parent, const std::string& name, Vec2 position = {}) {
    auto object = SceneObject::Create(name, parent);
    object->transform.SetLocalPosition(position);
    return object;
}

struct Contact {
    Ref<SceneObject> point, graphics, rotator;
};

Contact AddContact(const Ref<SceneObject>& rig, const std::string& side, float x) {
    Contact contact;
    contact.point = Add(rig, "Contact " + side, {x, contactDepth});
    contact.graphics = Add(contact.point, "Graphics");
    contact.rotator = Add(contact.graphics, "Rotator");
    return contact;
}

// Both components work on the same two contact points. CastleMovement also takes the innermost
// rotators, MovementHandler the graphics between point and rotator, so each turns or shifts its
// own level of the chain. The castle fields of CastleMovement stay unset until AddCastleRig fills
// them.
void AddDrive(const Ref<SceneObject>& rig) {
    const Contact left = AddContact(rig, "left", -0.5f), right = AddContact(rig, "right", 0.5f);
    auto movement = rig->Add<CastleMovement>();
    movement->leftPoint = left.point;
    movement->rightPoint = right.point;
    movement->leftRotator = left.rotator;
    movement->rightRotator = right.rotator;
    movement->leftConnector = Add(rig, "Connector left");
    movement->rightConnector = Add(rig, "Connector right");
    auto ground = rig->Add<MovementHandler>();
    ground->wheelLeft = left.point;
    ground->wheelRight = right.point;
    ground->leftWheelGraphicsHolder = left.graphics;
    ground->rightWheelGraphicsHolder = right.graphics;
}

// The walls, and the picture that they become for a battle.
void AddWalls(const Ref<SceneObject>& castle, CastleManager& manager, CastleMaker& maker) {
    auto walls = Add(castle, "Walls");
    maker.bgsHolder = Add(walls, "Rims");
    // Manager and maker must share this one object: the blocks that the maker hangs here are those
    // that the manager looks at.
    maker.holder = manager.holder = Add(walls, "Blocks");

    auto baked = Add(castle, "Baked", {0, foot});
    baked->transform.SetLocalScale({bakedScale, bakedScale, 1});
    // A kinematic body is moved by code and not by forces, so the baked walls do not fall away
    // from the castle by themselves.
    baked->Add<RigidBody>()->SetType(RigidBody::Type::Kinematic);
    manager.destructibleSpriteHolder = baked;
    walls->Add<SpriteMergerTest>()->targetRoot = baked;
}

void AddBase(const Ref<SceneObject>& castle, CastleMaker& maker) {
    auto base = Add(castle, "Base");
    base->Add<SpriteRenderer>();
    auto baker = base->Add<CombineChildSpriteRenderers>();
    baker->castleMaker = &maker;
    baker->customMaterial = Material::Of("CastleBase");
    maker.castleBottomHolder = base;
    // AddCastles hands this combiner on to the health controller, so it has to be set before
    // AddCastleRig returns.
    maker.bottomPartCombiner = baker;

    auto frost = Add(castle, "Frost");
    // The group sorts all frost pictures as one, so their own orders count among themselves and
    // not against the rest of the castle.
    frost->Add<SortingGroup>();
    maker.freezeHolder = Add(frost, "Pictures");
}

Ref<SceneObject> UpgradeDataTemplate() {
    auto mark = SceneObject::CreateTemplate("Level");
    mark->layer = Layers::CastleUpgradeData;
    mark->Add<CastleUpgradeData>();
    // As a trigger the box can be found by physics without pushing anything.
    mark->Add<BoxCollider>()->SetTrigger(true);
    return mark;
}

Ref<SceneObject> FireTemplate() {
    auto fire = Effects::Template("fire");
    // The flag is set on the template, so copies made from it carry it. Inactive children are
    // included, or flames that are switched off in the effect would be missed.
    for (const auto& flames : fire->GetAllInChildren<ParticleSystem>(SceneObject::Inactive::Included))
        flames->playsWhenEnabled = true;
    return fire;
}

// One big explosion, and smaller ones all over the castle.
Ref<ParticleSystem> AddBlast(const Ref<SceneObject>& castle) {
    const auto explosion = Effects::Template("explosion");
    auto blast = Instantiate(explosion, castle);
    const Vec2 places[] = {{-1.3f, 0.4f}, {1.2f, 1.1f}, {-0.6f, 1.9f}, {0.8f, -0.2f}, {0.1f, 1}};
    float delay = 0;
    for (Vec2 place : places) {
        // Parts hang under the big blast and so take on its scale as well: 0.6 * 1.5 = 0.9 in the
        // end, and the place {-1.3, 0.4} lands at {-1.95, 0.6}.
        auto part = Instantiate(explosion, blast);
        part->transform.SetLocalPosition(place);
        part->transform.SetLocalScale({smallBlastScale, smallBlastScale, 1});
        // The parts go off one after another, at 0.12, 0.24, 0.36, 0.48 and 0.6 seconds. The delay
        // is added to what each emitter already has, which keeps the timing inside one explosion.
        delay += 0.12f;
        for (const auto& emitter : part->GetAllInChildren<ParticleSystem>()) emitter->emitter.delay += delay;
    }
    blast->transform.SetLocalScale({blastScale, blastScale, 1});
    return blast->Get<ParticleSystem>();
}

void AddGoo(const Ref<SceneObject>& castle, CastleManager& manager) {
    manager.gooPointsHolder = Add(castle, "Goo points");
    auto goo = Add(castle, "Goo")->Add<MetaballSDFRenderer>();
    // The renderer draws from the same holder that the manager keeps, so points hung there by the
    // manager reach the goo without further wiring.
    goo->pointsParent = manager.gooPointsHolder;
    manager.metaBallRenderer = goo;
}

Ref<CastleManager> AddCastle(const Ref<SceneObject>& sway, PlayingSide side) {
    auto castle = Add(sway, side == PlayingSide::Player ? "Player castle" : "Enemy castle");
    auto manager = castle->Add<CastleManager>();
    auto maker = castle->Add<CastleMaker>();
    manager->playingSide = side;
    manager->castleMaker = maker;

    maker->interiorHolder = Add(castle, "Rooms");
    // AddWalls sets maker->holder, which the bounds at the end of this method read; it must run
    // before them.
    AddWalls(castle, *manager, *maker);
    AddBase(castle, *maker);
    maker->scafoldingHolder = Add(castle, "Scaffolding");
    maker->legsHolder = Add(castle, "Wheel points");
    maker->leftEdge = Add(castle, "Left edge");
    maker->rightEdge = Add(castle, "Right edge");
    maker->castleUpgradeDataHolder = Add(castle, "Levels");
    maker->castleUpgradeDataGO = UpgradeDataTemplate();

    manager->itemSlots = {Add(castle, "Item slot 1"), Add(castle, "Item slot 2")};
    manager->movePoint = Add(castle, "Front");
    // The point lies at -0.5 + 0.15 = -0.35, a little above the lower edge of the ground row.
    manager->bottomPoint = Add(castle, "Foot", {0, foot + stepAboveFoot});
    manager->damageIndicator = Add(castle, "Damage");
    manager->damageIndicator->Add<SpriteRenderer>();
    AddGoo(castle, *manager);
    manager->firePrefab = FireTemplate();
    manager->nukeExplosionParticle = AddBlast(castle);

    auto bounds = castle->Add<BoundsMaker>();
    // Only the blocks are measured; wheels, scaffolding and effects are not among the roots.
    bounds->roots = {maker->holder};
    bounds->existingBox = Add(castle, "Bounds");
    return manager;
}

}  // namespace

// Returns the manager, not the rig; callers reach the drive by looking up through the parents. The
// collision rule belongs to the whole physics world and names both castle layers, so the second
// rig just sets it again.
Ref<CastleManager> AddCastleRig(PlayingSide side, Vec2 position) {
    auto rig = SceneObject::Create(side == PlayingSide::Player ? "Player rig" : "Enemy rig");
    rig->transform.SetPosition(position);
    AddDrive(rig);
    // What falls off a castle tumbles down before it.
    for (int castles : {Layers::PlayerCastle, Layers::EnemyCastle})
        Physics::World().SetLayersCollide(Layers::IgnoreRaycast, castles, false);

    // The holder between rig and castle lets the castle sway while the contacts, which hang on the
    // rig itself, stay where they are.
    auto holder = Add(rig, "Sway");
    auto manager = AddCastle(holder, side);
    holder->Add<CastleSway>()->owningSide = side;
    holder->Add<CastleSwayImpulseMove>();
    auto movement = rig->Get<CastleMovement>();
    movement->castleHolder = holder;
    movement->castleTransform = manager->Object();
    // The edges exist only after AddCastle has filled the maker, hence this late wiring.
    movement->leftEdge = manager->castleMaker->leftEdge;
    movement->rightEdge = manager->castleMaker->rightEdge;
    return manager;
}
