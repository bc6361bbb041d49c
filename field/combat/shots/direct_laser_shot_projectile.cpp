#include "field/combat/shots/direct_laser_shot_projectile.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "engine/math/direction.h"
#include "engine/math/random.h"
#include "field/battle/feats.h"
#include "field/battle/items/portal_spawnable.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/obstacles.h"
#include "field/combat/power_ups/power_up.h"
#include "field/combat/shots_in_air.h"
#include "player/catalogue/projectile_data.h"

Vec2 DirectLaserShotProjectile::Target() const {
    return isAbsorbingViaPortal ? portalAbsorbPoint : LaserProjectile::Target();
}

// Light shines through a shield, and wears it down.
void DirectLaserShotProjectile::Strike(Vec2 target) {
    if (isAbsorbingViaPortal) return;
    auto wall = Physics::Ray(Origin(), direction.XY(), Distance(Origin(), target), Layers::Mask({Layers::Shield}));
    if (wall) Obstacles::StrikeShield(wall->point, checkerDistance, playingSide, damageProjectile);
    LaserProjectile::Strike(target);
}

bool DirectLaserShotProjectile::MeetsThings() {
    constexpr float reach = 1.15f;
    if (isAbsorbingViaPortal) return false;
    auto portal = Obstacles::FindPortal(End(), checkerDistance * reach, playingSide);
    if (!portal || std::ranges::count(hitPortals, portal)) return true;
    hitPortals.push_back(portal);
    AddLaserToPortal(portal);
    absorbingPortal = portal;
    isAbsorbingViaPortal = true;
    auto ring = portal->GetInChildren<Collider>();
    portalAbsorbPoint = ring ? ring->ClosestPoint(End()) : End();
    portal->BeginLaserAbsorption();
    if (auto particles = ParticlesController::Instance()) particles->PlayParticle(ParticleEnums::pinkExplosion, End());
    SoundController::Play(SoundType::ElectricExplosion);
    return false;
}

void DirectLaserShotProjectile::Meet(const Collider& thing) {
    auto gate = thing.GetInParents<PowerUp>();
    if (!gate) return LaserProjectile::Meet(thing);
    if (std::ranges::count(hitDuplicationGates, gate)) return;
    hitDuplicationGates.push_back(gate);
    if (gate->CheckPowerUp(Object()) <= 0) return;
    SpawnDuplicateLaser(gate, End());
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::magicGreenExplosion, End());
    SoundControllerSecondary::Play(SoundTypeSecondary::doubleGatesSound, {.randomPitch = true});
    Feats::onProjectileDuplicated();
}

void DirectLaserShotProjectile::SpawnDuplicateLaser(Ref<PowerUp> gate, Vec3 spawnPos) {
    constexpr float apart = 8.5f;
    const Vec2 turned = Turned(direction.XY(), Random::Range(0, 2) == 0 ? -apart : apart);
    auto copy = Instantiate(projectileData->gObject, Vec3(gate->Place().Position().x, spawnPos.y))
                    ->Get<DirectLaserShotProjectile>();
    copy->Init({.data = projectileData, .direction = turned, .level = level, .side = playingSide}, moveFactor);
    copy->HideTargetHolderRenderers();
    copy->hitDuplicationGates.push_back(gate);
    gate->AddAsPoweredUp(copy->Object());
    ShotsInAir::Ticket().Launch(copy->targetHolder);
}

void DirectLaserShotProjectile::AddLaserToPortal(Ref<PortalSpawnable> portal) {
    portal->AddLaserReflectionData(
        {.data = projectileData, .direction = -direction.XY(), .level = level, .side = portal->playingSide});
}

void DirectLaserShotProjectile::EndShot() {
    if (isAbsorbingViaPortal && absorbingPortal) absorbingPortal->EndLaserAbsorption();
    isAbsorbingViaPortal = false;
    absorbingPortal = nullptr;
    LaserProjectile::EndShot();
}
