// What comes down on a castle after a shot.
#include "engine/draw/camera.h"
#include "engine/draw/renderers.h"
#include "engine/math/direction.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "field/battlefield/hexa_array.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/shots/air_laser_projectile.h"
#include "field/combat/shots/mage_orb_projectile.h"
#include "field/combat/shots/pirate_ship.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/volley.h"
#include "player/cards/card_controller.h"

namespace {

constexpr float apartInTime = 0.3f;

float ScreenTop() {
    auto camera = Camera::Main();
    return camera ? camera->View().Max().y : 0;
}

Ref<Projectile> Launch(const std::shared_ptr<ProjectileData>& data, Vec2 from, Vec2 direction, int level,
                       PlayingSide side, float timeout = -1) {
    auto projectile = Instantiate(data->gObject, Vec3(from))->Get<Projectile>();
    if (timeout >= 0) projectile->timeoutBeforeDestroy = timeout;
    projectile->Init(direction, data->minMaxForce.y, data, level, side);
    ShotsInAir::Ticket().Launch(projectile->Object());
    return projectile;
}

}  // namespace

void PowerUpsController::TriggerSpike(int level, Vec2 projPos, PlayingSide playingSide) {
    constexpr int spikes = 8;
    constexpr float life = 2;
    for (int i = 0; i < spikes; ++i)
        Launch(spikeHelperProjectile, projPos, Turned(Vec2::Right(), 360.f / spikes * float(i)), level, playingSide,
               life);
}

void PowerUpsController::TriggerFreeze(int level, Vec2 projPos, PlayingSide playingSide, Ref<SceneObject> projGO,
                                       float minDistance) {
    if (!freezeHexGO) return;
    Instantiate(freezeHexGO, Vec3(projPos))->Get<HexaArray>()->Spawn(playingSide, projGO, minDistance, level);
}

void PowerUpsController::TriggerPirateShip(int level, Vec2 projPos, PlayingSide playingSide) {
    constexpr float tiny = 0.1f, belowTop = 1.75f;
    auto ship = Instantiate(pirateShip, Vec3(projPos));
    ship->transform.SetLocalScale({playingSide == PlayingSide::Player ? -tiny : tiny, tiny, tiny});
    ship->Get<PirateShip>()->SetData({projPos.x, ScreenTop() - belowTop}, level, playingSide);
}

void PowerUpsController::TriggerAirLaser(int level, Vec2 projPos, PlayingSide playingSide) {
    constexpr float aboveTop = 5;
    auto beam =
        Instantiate(airLaserProjectile->gObject, Vec3(projPos.x, ScreenTop() + aboveTop))->Get<AirLaserProjectile>();
    beam->Init({.data = airLaserProjectile, .direction = {0, -1}, .level = level, .side = playingSide});
    ShotsInAir::Ticket().LaunchUnseen(beam->targetHolder);
}

void PowerUpsController::TriggerAirStrikeFromUnit(int level, Vec2 projPos, PlayingSide playingSide) {
    Start(DropBombs(7, airStrikeUnitProjectile ? airStrikeUnitProjectile : airStrikeProjectile, level, projPos.x,
                    playingSide));
}

void PowerUpsController::TriggerAirStrike(int level, Vec2 projPos, PlayingSide playingSide) {
    Start(DropBombs(5, airStrikeProjectile, level, projPos.x, playingSide));
}

Routine PowerUpsController::DropBombs(int count, std::shared_ptr<ProjectileData> bomb, int level, float x,
                                      PlayingSide side) {
    constexpr float aside = 3, aboveTop = 3;
    const float top = ScreenTop() + aboveTop;
    for (int i = 0; i < count; ++i) {
        Launch(bomb, {x + Random::Range(-aside, aside), top}, {0, -1}, level, side);
        co_await Seconds(apartInTime);
    }
}

void PowerUpsController::TriggerMeteorStrike(int level, PlayingSide playingSide) {
    Start(SpawnMeteorStrike(level, playingSide));
}

// Both sides' meteors are as strong as the player's cards, so that a crate is worth the same to both.
Routine PowerUpsController::SpawnMeteorStrike(int level, PlayingSide playingSide) {
    constexpr int meteors = 5;
    constexpr float aboveCastle = 8;
    auto castle = Blasts::CastleOf(OpponentOf(playingSide));
    if (!castle) co_return;
    const Vec2 range = castle->GetMinMaxX();
    const float top = castle->GetMinMaxY().y + aboveCastle;
    if (auto cards = CardController::Instance()) level = int(cards->GetAverageLevelOfEquippedCards());
    for (int i = 0; i < meteors; ++i) {
        Launch(meteorProjectile, {Random::Range(range.x, range.y), top}, {0, -1}, level, playingSide);
        co_await Seconds(apartInTime);
    }
}

void PowerUpsController::SpawnMageOrb(int level, Vec2 projPos, PlayingSide playingSide) {
    auto orb = Instantiate(mageOrb, Vec3(projPos));
    orb->Get<MageOrbProjectile>()->Init(mageProjectile, level, playingSide);
    ShotsInAir::Ticket().Launch(orb);
    mageOrbs.push_back(orb);
}

void PowerUpsController::TriggerMageOrbs() {
    if (triggeredMageOrbsEnd || mageOrbs.empty()) return;
    triggeredMageOrbsEnd = true;
    Start(ExplodeMageOrbs());
}

Routine PowerUpsController::ExplodeMageOrbs() {
    co_await Seconds(0.5);
    for (size_t i = 0; i < mageOrbs.size(); ++i) {
        auto orb = mageOrbs[i];
        if (!orb) continue;
        orb->Get<MageOrbProjectile>()->Explode();
        Destroy(orb);
        if (i + 1 < mageOrbs.size()) co_await Seconds(0.15);
    }
    triggeredMageOrbsEnd = false;
    mageOrbs.clear();
}

Ref<SceneObject> PowerUpsController::ShowToyExplosion(Vec2 spawnPosition, float size) {
    constexpr int inFrontOfCastles = 42;
    int toy = previousToyIndex;
    while (toy == previousToyIndex) toy = Random::Range(0, int(toySprites.size()));
    previousToyIndex = toy;
    auto object = SceneObject::Create("Toy");
    object->transform.SetPosition(spawnPosition);
    object->transform.SetLocalScale({});
    auto picture = object->Add<SpriteRenderer>();
    picture->SetSprite(toySprites[size_t(toy)]);
    picture->order = inFrontOfCastles;
    Tweens::Scale(object, size, 0.2f).Eased(Ease::OutBack);
    return object;
}
