#include "scenes/items/figures.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/draw/renderers.h"
#include "engine/math/angle.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/circle_collider.h"
#include "field/battle/items/anti_missile_spawnable.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/items/goo_splat_point.h"
#include "field/battle/items/goo_splat_point_group.h"
#include "field/battle/items/help_heal.h"
#include "field/battle/items/helper_adrenalin.h"
#include "field/battle/items/helper_anti_missile.h"
#include "field/battle/items/helper_cannon.h"
#include "field/battle/items/helper_cannon_bomber_parachute.h"
#include "field/battle/items/helper_cloud_maker.h"
#include "field/battle/items/helper_goo_shooter.h"
#include "field/battle/items/helper_ice_cannon.h"
#include "field/battle/items/helper_laser.h"
#include "field/battle/items/helper_portal.h"
#include "field/battle/items/helper_shield.h"
#include "field/battle/items/portal_spawnable.h"
#include "field/battle/items/shield_spawnable.h"
#include "field/battle/items/storm_cloud_spawnable.h"
#include "field/combat/blasts.h"
#include "field/combat/projectile_controller.h"
#include "player/catalogue/helper_item_so.h"
#include "player/catalogue/projectile_data.h"

namespace {

constexpr int onTheBase = 6, inFrontOfCastles = 42;
constexpr float itemScale = 0.8f, mountScale = 0.72f, emptyScale = 0.5f;
constexpr float muzzleAt = 0.52f;

Ref<SceneObject> Add(const Ref<SceneObject>& parent, const char* name, Vec2 at = {}) {
    auto object = SceneObject::Create(name, parent);
    object->transform.SetLocalPosition(at);
    return object;
}

Ref<SceneObject> AddPicture(const Ref<SceneObject>& parent, const char* sprite, int order, Vec2 at = {}) {
    auto object = Add(parent, "Picture", at);
    auto picture = object->Add<SpriteRenderer>();
    picture->SetSprite(Sprite::Find(std::string("items/") + sprite));
    picture->order = order;
    return object;
}

// ---- What the items send out

Ref<SceneObject> MakeWall() {
    auto wall = SceneObject::CreateTemplate("Shield");
    auto shield = wall->Add<ShieldSpawnable>();
    shield->sr = AddPicture(wall, "shield_wall", inFrontOfCastles, {0.35f, 1.2f});
    auto body = Add(wall, "Body", {0.4f, 1.2f});
    body->layer = Layers::Shield;
    auto box = body->Add<BoxCollider>();
    box->SetBox({}, {0.5f, 5.2f});
    shield->col = box;
    return wall;
}

Ref<SceneObject> MakePortal() {
    auto portal = SceneObject::CreateTemplate("Portal");
    auto way = portal->Add<PortalSpawnable>();
    way->sr = AddPicture(portal, "portal", inFrontOfCastles);
    way->sr->layer = Layers::Portal;
    way->sr->Add<BoxCollider>()->SetBox({}, {0.9f, 3.4f});
    way->spawnPosition = Add(portal, "Exit", {0.7f, 0});
    way->floatAmplitude = 0.25f;
    return portal;
}

Ref<SceneObject> MakeNeedle() {
    auto needle = SceneObject::CreateTemplate("Needle");
    AddPicture(needle, "needle", inFrontOfCastles);
    return needle;
}

Ref<SceneObject> MakeInterceptor() {
    auto missile = SceneObject::CreateTemplate("Interceptor");
    auto flight = missile->Add<AntiMissileSpawnable>();
    flight->speed = 20;
    flight->hitRadius = 0.55f;
    AddPicture(missile, "interceptor", inFrontOfCastles)->transform.SetLocalScale({0.7f, 0.7f, 1});
    auto smoke = Add(missile, "Trail", {-0.4f, 0});
    auto trail = smoke->Add<ParticleSystem>();
    trail->playsWhenEnabled = true;
    trail->emitter = {.picture = "effects/smoke",
                      .isLooping = true,
                      .rate = 40,
                      .life = {0.3f, 0.5f},
                      .speed = {0, 0.3f},
                      .size = {0.16f, 0.3f},
                      .sizeOverLife = Curve::Linear(0, 1, 1, 0.2f),
                      .colorOverLife = Gradient(Color::White().WithAlpha(0.8f), Color::White().WithAlpha(0))};
    smoke->Add<ParticleRenderer>()->order = inFrontOfCastles - 1;
    return missile;
}

Ref<SceneObject> MakeCloud() {
    auto cloud = SceneObject::CreateTemplate("Storm cloud");
    auto storm = cloud->Add<StormCloudSpawnable>();
    storm->travelDuration = 1.1f;  // it has to arrive before the next turn
    for (auto [width, color] : {std::pair(1.f, Color::Hex(0x5AD0FF)), {0.16f, Color::White()}}) {
        auto line = Add(cloud, "Lightning")->Add<LineRenderer>();
        if (width > 0.5f) line->sprite = Sprite::Find("projectiles/beam_soft");
        line->width = width;
        line->colors = Gradient(color, color);
        line->order = inFrontOfCastles - 1;
        storm->lightning.push_back(line);
    }
    AddPicture(cloud, "storm_cloud", inFrontOfCastles);
    cloud->transform.SetLocalScale({0.8f, 0.8f, 1});
    return cloud;
}

// ---- The items

// Guns lie on their hub and turn about it.
Ref<SceneObject> MakeGun(const Ref<SceneObject>& kind, HelperGun& gun, const char* shot, float restAngle) {
    gun.projectileData = ProjectileData::Find(shot);
    gun.muzzle = Add(kind, "Muzzle", {muzzleAt, 0});
    gun.localEulerAngles = {0, 0, restAngle};
    kind->transform.SetLocalAngle(restAngle);
    return kind;
}

template <class Gun>
Ref<HelperItem> AddGun(const Ref<SceneObject>& kind, const char* shot, float restAngle) {
    auto gun = kind->Add<Gun>();
    MakeGun(kind, *gun, shot, restAngle);
    return gun;
}

Ref<HelperItem> AddLaser(const Ref<SceneObject>& kind) {
    auto laser = kind->Add<HelperLaser>();
    MakeGun(kind, *laser, "HelperLaser", 12);
    const LayerMask inTheWay =
        Layers::Mask({Layers::PowerUp, Layers::Shield, Layers::Portal, Layers::GooSplat, Layers::Ground});
    laser->destructibleMaskPlayer = Blasts::SideMask(PlayingSide::Player) | inTheWay;
    laser->destructibleMaskEnemy = Blasts::SideMask(PlayingSide::Enemy) | inTheWay;
    laser->castleMaskPlayer = Layers::Mask({Layers::PlayerCastle});
    laser->castleMaskEnemy = Layers::Mask({Layers::EnemyCastle});
    auto shots = SceneObject::FindAll<ProjectileController>(SceneObject::Inactive::Included);
    if (!shots.empty() && shots.front()->directLaser) {
        laser->laserGameObject = Instantiate(shots.front()->directLaser, kind);
        laser->laserGameObject->SetActive(false);
    }
    return laser;
}

template <class Kind>
Ref<HelperItem> AddMaker(const Ref<SceneObject>& kind, Ref<SceneObject> product) {
    auto maker = kind->Add<Kind>();
    maker->helperGeneratedShieldPrefab = product;
    return maker;
}

Ref<HelperItem> AddPortalMaker(const Ref<SceneObject>& kind) {
    auto maker = AddMaker<HelperPortal>(kind, MakePortal());
    kind->Get<HelperPortal>()->portalMakerParticlePosition = Add(kind, "Glow");
    return maker;
}

Ref<HelperItem> AddHeal(const Ref<SceneObject>& kind) {
    auto heal = kind->Add<HelpHeal>();
    heal->healPosition = Add(kind, "Glow");
    return heal;
}

Ref<HelperItem> AddAdrenalin(const Ref<SceneObject>& kind) {
    auto syringe = kind->Add<HelperAdrenalin>();
    syringe->needleSpawnPosition = Add(kind, "Tip", {muzzleAt, 0});
    syringe->needlePrefab = MakeNeedle();
    kind->transform.SetLocalAngle(55);
    return syringe;
}

Ref<HelperItem> AddAntiMissile(const Ref<SceneObject>& kind) {
    auto launcher = kind->Add<HelperAntiMissile>();
    launcher->missilePrefab = MakeInterceptor();
    kind->transform.SetLocalAngle(25);
    return launcher;
}

Ref<HelperItem> AddKind(const std::string& id, const Ref<SceneObject>& kind) {
    if (id == "CANNON") return AddGun<HelperCannon>(kind, "HelperCannon", 15);
    if (id == "PARA_BOMBER") return AddGun<HelperCannonBomberParachute>(kind, "ParachuteBomb", 55);
    if (id == "ICE_CANNON") return AddGun<HelperIceCannon>(kind, "IceBall", 0);
    if (id == "GOO_SHOOTER") return AddGun<HelperGooShooter>(kind, "GooBall", 12);
    if (id == "LASER") return AddLaser(kind);
    if (id == "SHIELD") return AddMaker<HelperShield>(kind, MakeWall());
    if (id == "CLOUD_MAKER") return AddMaker<HelperCloudMaker>(kind, MakeCloud());
    if (id == "PORTAL_MAKER") return AddPortalMaker(kind);
    if (id == "HEAL") return AddHeal(kind);
    if (id == "ADRENALIN") return AddAdrenalin(kind);
    if (id == "ANTI_MISSILE") return AddAntiMissile(kind);
    return nullptr;
}

// ---- Goo

// Drops in rings, the outer ones sparser, like a splash.
Ref<SceneObject> AddDrops(const Ref<SceneObject>& splat, int level) {
    constexpr float apart = 0.52f, goldenAngle = 137.5f;
    auto layout = Add(splat, "Drops");
    const int count = 7 + 2 * level;
    const auto shape = ProjectileData::Find("GooBall")->desShape;
    for (int i = 0; i < count; ++i) {
        const float angle = ToRadians(goldenAngle * float(i)), out = apart * std::sqrt(float(i));
        auto drop = Add(layout, "Goo", Vec2(std::cos(angle), std::sin(angle)) * out);
        drop->layer = Layers::GooSplat;
        auto goo = drop->Add<GooSplatPoint>();
        goo->desShape = shape;
        goo->explosionDistance = 1.1f;
        goo->checkAdjecentDistance = 1.2f;
        auto touch = drop->Add<CircleCollider>();
        touch->SetCircle({}, 0.34f);
        touch->SetTrigger(true);
    }
    layout->SetActive(false);
    return layout;
}

}  // namespace

Ref<SceneObject> MakeHelperItem(const std::string& id) {
    auto data = HelperItemSO::Find(id);
    if (!data) return nullptr;
    auto root = SceneObject::CreateTemplate(data->displayName);
    root->Add<SortingGroup>()->order = onTheBase;
    AddPicture(root, "mount", 0)->transform.SetLocalScale({mountScale, mountScale, 1});
    auto holder = Add(root, "Holder");
    auto kind = Add(holder, "Kind");
    kind->transform.SetLocalScale({itemScale, itemScale, 1});
    auto picture = Add(kind, "Picture")->Add<SpriteRenderer>();
    picture->SetSprite(data->sprite);
    picture->order = 1;

    auto item = root->Add<General_CastleHelperItem>();
    item->helperItemSO = data;
    item->helperItem = AddKind(id, kind);
    if (!item->helperItem) Log::Error(id + " does nothing: AddKind in scenes/items/figures.cpp has no line for it");
    // These two act when a turn begins.
    item->cooldownOnTurnStart = id == "HEAL" || id == "ADRENALIN";
    return root;
}

Ref<SceneObject> MakeEmptySlot() {
    auto root = SceneObject::CreateTemplate("Empty slot");
    AddPicture(root, "empty_slot", onTheBase)->transform.SetLocalScale({emptyScale, emptyScale, 1});
    // So that it goes when items are placed anew.
    root->Add<General_CastleHelperItem>();
    return root;
}

Ref<SceneObject> MakeGooSplat() {
    constexpr int levels = 5;
    auto splat = SceneObject::CreateTemplate("Goo splat");
    auto group = splat->Add<GooSplatPointGroup>();
    for (int level = 0; level < levels; ++level) group->gooPointParentsLevels.push_back(AddDrops(splat, level));
    return splat;
}
