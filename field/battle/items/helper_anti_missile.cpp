#include "field/battle/items/helper_anti_missile.h"

#include <algorithm>

#include "field/battle/items/anti_missile_spawnable.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/combat/projectile.h"
#include "field/combat/shots/laser_shooter_projectile.h"

namespace {

using Target = Ref<SceneObject>;
using Missile = Ref<AntiMissileSpawnable>;

float DistanceTo(const Missile& missile, const Target& target) {
    return Distance(missile->Place().Position().XY(), target->transform.Position().XY());
}

Target NearestTo(const Missile& missile, const std::vector<Target>& targets) {
    return *std::ranges::min_element(targets, {}, [&](const Target& target) { return DistanceTo(missile, target); });
}

}  // namespace

void HelperAntiMissile::Init(PlayingSide _playingSide, int _level) {
    HelperItem::Init(_playingSide, _level);
    (playingSide == PlayingSide::Enemy ? GlobalEvents::onPlayerFireWeapon : GlobalEvents::onEnemyFireWeapon)
        .Add(this, &HelperAntiMissile::StartFiringProcess);
}

void HelperAntiMissile::DestroyHelperItem() {
    GlobalEvents::onPlayerFireWeapon.Remove(this, &HelperAntiMissile::StartFiringProcess);
    GlobalEvents::onEnemyFireWeapon.Remove(this, &HelperAntiMissile::StartFiringProcess);
}

// The opponent has fired a beam or flames: nothing to hunt. What flies next may be its own side's ice.
void HelperAntiMissile::OnTurnStarted() {
    if (missilesFired) return;
    activeMissiles = 0;
    generalCastleHelperItem->defenseCurrentlyActive = false;
}

void HelperAntiMissile::StartFiringProcess() {
    missilesFired = false;
    if (!IsArmed()) return;
    activeMissiles = int(generalCastleHelperItem->baseStat);
    generalCastleHelperItem->defenseCurrentlyActive = true;
}

void HelperAntiMissile::OnLateFrame() {
    if (activeMissiles <= 0 || Time::Now() < _nextTargetScanTime) return;
    _nextTargetScanTime = Time::Now() + targetScanInterval;
    UpdatePossibleTargets();
}

void HelperAntiMissile::UpdatePossibleTargets() {
    possibleTargets.clear();
    for (const auto& shot : SceneObject::FindAll<Projectile>())
        if (shot->playingSide != playingSide && !shot->destroyed) possibleTargets.push_back(shot->Object());
    for (const auto& drone : SceneObject::FindAll<LaserShooterProjectile>())
        if (drone->playingSide != playingSide) possibleTargets.push_back(drone->Object());
    RecalculateTargets();
    if (missilesFired || possibleTargets.empty()) return;
    FireAllMissiles();
    missilesFired = true;
}

void HelperAntiMissile::FireAllMissiles() {
    constexpr float apart = 0.2f;
    const int count = activeMissiles;
    for (int i = 0; i < count; ++i) {
        auto missile = Instantiate(missilePrefab, Place().Position())->Get<AntiMissileSpawnable>();
        missile->Init(possibleTargets.front(), this, apart * float(i));
        spawnedMissiles.push_back(missile);
        SpendShot();
    }
}

// Whoever has lost its target takes a new one, and of several at one target all but the nearest go for others.
void HelperAntiMissile::RecalculateTargets() {
    std::erase_if(spawnedMissiles, [](const Missile& missile) { return !missile; });
    auto valid = possibleTargets;
    std::erase_if(valid, [](const Target& target) { return !target; });
    if (valid.empty()) return;
    auto free = valid;
    std::erase_if(free, [this](const Target& target) {
        return std::ranges::any_of(spawnedMissiles, [&](const Missile& m) { return m->target == target; });
    });
    auto take = [&free](const Missile& missile) {
        missile->target = NearestTo(missile, free);
        std::erase(free, missile->target);
    };
    for (const Missile& missile : spawnedMissiles) {
        if (missile->target && std::ranges::count(valid, missile->target)) continue;
        if (free.empty())
            missile->target = NearestTo(missile, valid);
        else
            take(missile);
    }
    const auto missiles = spawnedMissiles;
    for (const Missile& first : missiles) {
        const Target target = first->target;
        std::vector<Missile> group;
        for (const Missile& missile : missiles)
            if (missile->target == target) group.push_back(missile);
        std::ranges::stable_sort(group, {}, [&](const Missile& missile) { return DistanceTo(missile, target); });
        for (size_t i = 1; i < group.size() && !free.empty(); ++i) take(group[i]);
    }
}

void HelperAntiMissile::RemoveMissile(Ref<AntiMissileSpawnable> missile) {
    std::erase(spawnedMissiles, missile);
    if (--activeMissiles <= 0) generalCastleHelperItem->defenseCurrentlyActive = false;
}
