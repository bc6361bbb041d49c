// Those that fly in their own way.
#include "engine/draw/renderers.h"
#include "engine/input/input.h"
#include "engine/math/angle.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/castle/castle_bottom.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/shots/spike_projectile_visual.h"
#include "field/combat/shots/spike_trigger_show_panel.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "player/catalogue/helper_item_so.h"
#include "ui/panel_controller.h"

void Projectile::BeginKind() {
    constexpr double untilHatchOpens = 0.5;
    if (Is("Napalm") && napalmProjectileData) {
        napalmSpawnTime = 99;
        After(untilHatchOpens, [this] {
            if (detectedHit) return;
            startSpawningNapal = true;
            auto picture = projectileVisual ? projectileVisual->GetInChildren<SpriteRenderer>() : nullptr;
            if (picture && napalmHatchOpenSprite) picture->SetSprite(napalmHatchOpenSprite);
        });
    }
    targetExposedUnits = Is("Robot");
    ShowTapHint(true);
}

// ---- Those that the player sets off with a tap

bool Projectile::WaitsForTap() const { return Is("Spike") ? !triggeredSpike : Is("Burster") && !bursterTriggered; }

void Projectile::ShowTapHint(bool isShown) const {
    if (playingSide != PlayingSide::Player || (!Is("Spike") && !Is("Burster"))) return;
    auto hint = PanelController::Find<SpikeTriggerShowPanel>();
    if (!hint) return;
    if (isShown && WaitsForTap())
        hint->Open(0.2f);
    else if (hint->isOpen)
        hint->Close(0.2f);
}

void Projectile::ProbeSpikeRelease() {
    const bool isPlayer = playingSide == PlayingSide::Player;
    if (isPlayer ? !Input::IsPressed()
                 : !Physics::InCircle(Place().Position().XY(), Random::Range(1.5f, 3.f), castleMask))
        return;
    triggeredSpike = true;
    if (auto strikes = PowerUpsController::instance) strikes->TriggerSpike(level, Place().Position().XY(), playingSide);
    ShowTapHint(false);
    if (auto visual = Object()->GetInChildren<SpikeProjectileVisual>()) visual->TriggerVisual();
}

bool Projectile::HasPassedMiddle(float middle) const {
    const float x = Place().Position().x;
    return playingSide == PlayingSide::Player ? x >= middle : x <= middle;
}

void Projectile::RaiseOrder(int order) {
    if (auto group = Object()->GetInChildren<SortingGroup>()) group->order = order;
}

bool Projectile::FlyAsBurster() {
    constexpr int inFrontOfAll = 55;
    if (bursterTriggered) return false;
    auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
    if (!bursterMidpointSortingSet && player && enemy &&
        HasPassedMiddle((player->GetMinMaxX().y + enemy->GetMinMaxX().x) / 2)) {
        bursterMidpointSortingSet = true;
        RaiseOrder(inFrontOfAll);
    }
    if (playingSide == PlayingSide::Player) {
        if (!Input::IsPressed()) return false;
    } else {
        if (!bursterEnemyDetonationPlanned) bursterEnemyDetonationPlanned = PlanDetonation();
        if (!bursterEnemyDetonationPlanned || !HasReachedDetonation()) return false;
    }
    TriggerBurster();
    return true;
}

bool Projectile::HasReachedDetonation() const {
    const Vec2 velocity = rb->Velocity(), way = bursterEnemyDetonationPosition - Place().Position().XY();
    const float step = std::max(velocity.Length() * Time::Delta(), 0.25f);
    return way.Length() <= step || (velocity.LengthSquared() > 0.0001f && Dot(way, velocity) <= 0);
}

void Projectile::TriggerBurster() {
    bursterTriggered = true;
    ShowTapHint(false);
    hits = Physics::AllInCircle(ProbePoint(), explosionDistance, castleMask);
    TriggerHit();
}

// A bot lets it burst beside a unit that it will pass, else somewhere in the castle, else late on its way.
bool Projectile::PlanDetonation() {
    constexpr int steps = 90, firstInCastle = 11;
    constexpr float seconds = 0.08f, lateInFlight = 0.35f;
    auto units = UnitsController::Instance();
    const auto targets = units ? units->playerUnits : std::vector<Ref<Agent>>();
    auto castle = Blasts::CastleOf(PlayingSide::Player);
    const Vec2 inX = castle ? castle->GetMinMaxX() : Vec2(1, -1), inY = castle ? castle->GetMinMaxY() : Vec2(1, -1);

    std::vector<Vec2> way, inCastle;
    Vec2 at = Place().Position().XY(), velocity = rb->Velocity();
    const Vec2 gravity = Physics::World().gravity * rb->GravityScale();
    for (int i = 0; i < steps; ++i) {
        at += velocity * seconds;
        velocity += gravity * seconds;
        for (const auto& unit : targets) {
            if (!unit || !unit->agentHealth || unit->agentHealth->dead) continue;
            if (Distance(at, unit->Place().Position().XY() + Vec2(0, Blasts::aboveFeet)) > explosionDistance) continue;
            bursterEnemyDetonationPosition = at;
            return true;
        }
        way.push_back(at);
        if (i >= firstInCastle && at.x >= inX.x && at.x <= inX.y && at.y >= inY.x && at.y <= inY.y)
            inCastle.push_back(at);
    }
    if (inCastle.empty()) inCastle.assign(way.begin() + RoundToInt(lateInFlight * steps), way.end());
    bursterEnemyDetonationPosition = inCastle[size_t(Random::Range(0, int(inCastle.size())))];
    return true;
}

// ---- Those that leave something behind

void Projectile::DropNapalm() {
    constexpr float apart = 0.25f;
    napalmSpawnTime += Time::Delta();
    if (napalmSpawnTime < apart) return;
    napalmSpawnTime = 0;
    const Vec2 down = Vec2(rb->Velocity().x > 0 ? 4 : -4, -5).Normalized();
    auto drop = Instantiate(napalmProjectileData->gObject, Place().Position())->Get<Projectile>();
    drop->Init(down, projectileData->minMaxForce.y, napalmProjectileData, level, Blasts::IndexOf(playingSide));
    Blasts::Announce(drop->Object());
    Blasts::Show(drop->Object());
}

void Projectile::DropMageOrbs() {
    constexpr int inFrontOfCastles = 45, mostInFrame = 20;
    auto strikes = PowerUpsController::instance;
    auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
    if (!strikes || !player || !enemy) return;
    if (!std::exchange(mageDropSpawningInit, true)) RaiseOrder(inFrontOfCastles);

    const Vec2 at = Place().Position().XY();
    const auto drop = [&](Vec2 place) {
        mageLastDropPosition = place;
        strikes->SpawnMageOrb(level, place, playingSide);
    };
    if (!mageDropSpawningStarted) {
        if (!HasPassedMiddle((player->Place().Position().x + enemy->Place().Position().x) / 2)) return;
        mageDropSpawningStarted = true;
        return drop(at);
    }
    const float step = mageDistanceDropStep > 0 ? mageDistanceDropStep : 2;
    for (int i = 0; i < mostInFrame && Distance(at, mageLastDropPosition) >= step; ++i)
        drop(mageLastDropPosition + (at - mageLastDropPosition).Normalized() * step);
}

bool Projectile::TouchesGround() const {
    return std::ranges::any_of(Physics::AllInCircle(ProbePoint(), checkerDistance), [](const auto& hit) {
        return hit->Object()->tag == "Terrain" || hit->Object()->tag == "Obstacle";
    });
}

// ---- Those that don't keep to their way

// Flies at the nearest unit that no wall hides.
void Projectile::HomeIn() {
    constexpr float sight = 8, chest = 0.5f;
    auto units = UnitsController::Instance();
    if (!units) return;
    Ref<Agent> target;
    float nearest = sight;
    for (const auto& unit : units->GetAllExposed(Blasts::Other(playingSide))) {
        if (!unit) continue;
        const float distance = Distance(unit->Place().Position(), Place().Position());
        if (distance > nearest) continue;
        nearest = distance;
        target = unit;
    }
    if (!target) return;
    const Vec2 way = target->Place().Position().XY() + Vec2(0, chest) - Place().Position().XY();
    rb->SetVelocity(way.Normalized() * projectileData->minMaxForce.x);
}

void Projectile::TriggerCrow(int index) {
    isCrow = true;
    crowIndex = index % 2 ? 1 : -1;
}

void Projectile::WaveLikeCrow() {
    crowFactor += Time::Delta() * 5;
    projectileVisual->transform.SetLocalPosition({0, std::sin(crowFactor) * 3 * float(crowIndex)});
}

bool Projectile::HasLeftCastlesBehind() const {
    auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
    if (!player || !enemy) return false;
    const Vec2 playerX = player->GetMinMaxX(), enemyX = enemy->GetMinMaxX();
    const float x = Place().Position().x;
    return x > std::max(playerX.y, enemyX.y) || x < std::min(playerX.x, enemyX.x);
}

Routine Projectile::TurnBack() {
    constexpr float seconds = 0.85f;
    triggeredBoomerang = true;
    const Vec2 velocity = rb->Velocity();
    const float halfTurn = playingSide == PlayingSide::Enemy ? 180 : -180;
    for (float elapsed = 0; elapsed < seconds; elapsed += Time::Delta()) {
        if (detectedHit) co_return;
        rb->SetVelocity(Blasts::Turned(velocity, elapsed / seconds * halfTurn));
        co_await NextFrame();
    }
}

// ---- Along the ground

void Projectile::StayAboveGround() {
    auto map = MapController::Instance();
    const Vec3 at = Place().Position();
    float ground = 0;
    if (!map || !map->TryGetTerrainYAtX(at.x, ground) || at.y >= ground) return;
    Place().SetPosition({at.x, ground + groundYOffset});
    if (rb->Velocity().y < 0) rb->SetVelocity({rb->Velocity().x, 0});
}

// It carries the side of the castle that it runs to.
void Projectile::Slide() {
    if (destroyed) return;
    if (!std::exchange(slideInit, true)) {
        slideElapsed = 0;
        slideDir = playingSide == PlayingSide::Player ? -1 : 1;
        rb->SetType(RigidBody::Type::Kinematic);
        rb->SetVelocity({});
        rb->SetGravityScale(0);
    }
    if (SlidesIntoCastle()) return;
    slideElapsed += Time::Delta();
    const bool isOnGround = FollowGround();
    if (isOnGround && slideElapsed < slideMaxDuration && slideSpeed > 0.05f) return;
    isSlidingOnGround = false;
    OnProjectileHit(true, false);
}

bool Projectile::SlidesIntoCastle() {
    constexpr float reach = 0.35f;
    const Vec2 ahead = Place().Position().XY() + Vec2(slideDir * reach / 2, 0);
    for (const auto& hit : Physics::AllInCircle(ahead, reach)) {
        auto bottom = hit->Object()->tag == "CastleBottomPart" ? hit->GetInParents<CastleBottom>() : nullptr;
        if (!bottom || bottom->playingSide != playingSide) continue;
        OnCastleBottomHit(hit, Blasts::Other(playingSide), false, 1);
        if (helperItemSO) bottom->SetSlowed(helperItemSO->baseStat + helperItemSO->statIncreasePerLevel * float(level));
        isSlidingOnGround = false;
        OnProjectileHit(true, false);
        return true;
    }
    return false;
}

bool Projectile::FollowGround() {
    const Vec2 at = Place().Position().XY();
    const Vec2 above(at.x + slideSpeed * Time::Delta() * slideDir, at.y + probeDown / 2);
    for (const Physics::Hit& hit : Physics::RayAll(above, {0, -1}, probeDown)) {
        if (hit.collider->Object()->tag != "Terrain") continue;
        Place().SetPosition(hit.point + Vec2(0, groundYOffset));
        if (alignToSlope) Place().SetAngle(ToDegrees(std::atan2(-slideDir * hit.normal.x, slideDir * hit.normal.y)));
        slideSpeed = std::max(slideSpeed - slideFriction * Time::Delta(), 0.f);
        return true;
    }
    return false;
}
