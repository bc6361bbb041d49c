/*
 * Stores the opponent's shots and sends them back when its own side fires. Finished catches arrive
 * through the two Add methods, while beams still flowing in are counted by BeginLaserAbsorption
 * and EndLaserAbsorption. The fire event starts Reflect, which releases the projectiles first,
 * then the lasers, and closes the portal after the last beam is gone. A portal with nothing in it
 * closes after the opponent's turn, or when its own side fires. The stored lists stay filled until
 * Reflect is through, which is how IsEmpty keeps it open.
 */
#include "field/battle/items/portal_spawnable.h"

#include <algorithm>
#include <cmath>

#include "core/sound_players/sound_controller.h"
#include "engine/physics/collider.h"
#include "field/battle/battle_controller.h"
#include "field/battle/items/helper_portal.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/laser_projectile.h"
#include "field/combat/shots_in_air.h"

namespace {

constexpr float betweenShots = 0.2f;

}  // namespace

void PortalSpawnable::Init(PlayingSide _playingSide, int _level, Ref<HelperPortal> _helperPortal) {
    initialPosition = sr->transform.LocalPosition();
    Place().SetPosition(Place().Position() + Vec3(0, 1));
    Vec3 size = sr->transform.LocalScale();
    // Only the height grows with the level: 0.9 at level 1, 1.3 at level 3.
    size.y = 0.7f + 0.2f * float(_level);
    sr->transform.SetLocalScale(size);
    SoundController::Play(SoundType::Construction);
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::dustCloudPoof, Place().Position(), Vec3::One() * 1.5f);
    helperShield = _helperPortal;
    playingSide = _playingSide;
    level = _level;
    if (playingSide == PlayingSide::Enemy) {
        const Vec3 scale = Place().LocalScale();
        Place().SetLocalScale({-scale.x, scale.y, scale.z});
    }
    (playingSide == PlayingSide::Player ? GlobalEvents::onPlayerFireWeapon : GlobalEvents::onEnemyFireWeapon)
        .Add(this, &PortalSpawnable::OnShootStart);
    GlobalEvents::onTurnEnd.Add(this, &PortalSpawnable::HandleTurnEnd);
    GlobalEvents::OnLaserShootingStart.Add(this, &PortalSpawnable::OnLaserShootingStarted);
    GlobalEvents::OnLaserShootingEnd.Add(this, &PortalSpawnable::OnLaserShootingEnded);
}

void PortalSpawnable::OnEnabled() {
    if (auto ring = GetInChildren<Collider>()) ring->SetTrigger(true);
}

void PortalSpawnable::OnFrame() {
    if (!enableFloating || stopFloating || !sr) return;
    // The timer stands still while floating is stopped, so the movement resumes at the height
    // where it left off.
    floatTimer += Time::Delta() * floatSpeed;
    Vec3 at = sr->transform.LocalPosition();
    at.y = initialPosition.y + floatAmplitude * std::sin(floatTimer);
    sr->transform.SetLocalPosition(at);
}

void PortalSpawnable::AddProjectileReflectionData(Shot shot) {
    stopFloating = true;
    projectileReflectionData.push_back(std::move(shot));
}

void PortalSpawnable::AddLaserReflectionData(Shot laser) {
    stopFloating = true;
    laserReflectionData.push_back(std::move(laser));
}

void PortalSpawnable::BeginLaserAbsorption() {
    stopFloating = true;
    ++activeLaserAbsorptions;
}

void PortalSpawnable::EndLaserAbsorption() {
    // Kept at 0 or above, so an end without a beginning can't hide a later beam from the count.
    activeLaserAbsorptions = std::max(activeLaserAbsorptions - 1, 0);
    OnLaserShootingEnded();
}

void PortalSpawnable::OnLaserShootingEnded() {
    if (activeLaserAbsorptions <= 0 && activeReflectedLasers <= 0) stopFloating = false;
}

bool PortalSpawnable::IsEmpty() const {
    return projectileReflectionData.empty() && laserReflectionData.empty() && activeLaserAbsorptions <= 0 &&
           activeReflectedLasers <= 0;
}

void PortalSpawnable::HandleTurnEnd(PlayingSide side) {
    if (side != playingSide) Start(CloseLater());
}

Routine PortalSpawnable::CloseLater() {
    co_await Seconds(0.5f);
    // Judged after the wait, so whatever is swallowed within that half second keeps the portal
    // open.
    if (IsEmpty()) DestroyPortal();
}

void PortalSpawnable::OnShootStart() {
    TryStartReflecting();
    if (IsEmpty()) DestroyPortal();
}

void PortalSpawnable::TryStartReflecting() {
    const bool hasSwallowed = !projectileReflectionData.empty() || !laserReflectionData.empty();
    // A beam that is still coming in puts off the release to a later shot, and a running release
    // isn't started twice.
    if (portalDestroyTriggered || activeLaserAbsorptions > 0 || !hasSwallowed || reflectSequenceCoroutine.IsRunning())
        return;
    reflectSequenceCoroutine = Start(Reflect());
}

Routine PortalSpawnable::Reflect() {
    auto shots = ProjectileController::Instance();
    auto battle = BattleController::Instance();
    if (!battle || !shots) co_return;
    stopFloating = true;
    auto swallowed = projectileReflectionData;
    // Shots that have lost their data or object can't be launched, so they go before the ticket
    // counts the list.
    std::erase_if(swallowed, [](const Shot& shot) { return !shot.data || !shot.data->gObject; });
    ShotsInAir::Ticket ticket(int(swallowed.size()));
    co_await Seconds(betweenShots);
    for (Shot& shot : swallowed) {
        // Asked anew after each wait, since the portal may have closed or the controller gone in
        // between.
        if (portalDestroyTriggered || !shots || !spawnPosition) co_return;
        shot.from = spawnPosition->transform.Position().XY();
        shots->Start(shots->InstantiateProj(shot));
        ticket.GiveBack();  // it has one of its own
        co_await Seconds(betweenShots);
    }
    const auto lasers = laserReflectionData;
    for (const auto& laser : lasers) {
        if (portalDestroyTriggered || !spawnPosition) co_return;
        SpawnReflectedLaser(laser);
        co_await Seconds(betweenShots);
    }
    // With no beam out the portal lingers for half a second; otherwise it stays until
    // CountWhileItShines has counted the last one off.
    if (activeReflectedLasers <= 0) co_await Seconds(0.5f);
    co_await Until([this] { return activeReflectedLasers <= 0; });
    DestroyPortal();
    projectileReflectionData.clear();
    laserReflectionData.clear();
}

void PortalSpawnable::SpawnReflectedLaser(const Shot& shot) {
    if (!shot.data || !shot.data->gObject) return;
    auto copy = Instantiate(shot.data->gObject, spawnPosition->transform.Position());
    Ref<LaserProjectile> beam = copy->Get<LaserProjectile>();
    if (!beam) return Destroy(copy);
    // The count goes up only for a real beam, together with the watcher that brings it down.
    // Without that pair Reflect would wait forever.
    ++activeReflectedLasers;
    Start(CountWhileItShines(copy));
    beam->Init(shot, 1);
    beam->HideTargetHolderRenderers();
    beam->SnapToHitPointImmediate();
    ShotsInAir::Ticket().Launch(beam->targetHolder);
}

Routine PortalSpawnable::CountWhileItShines(Ref<SceneObject> laser) {
    co_await Until([laser] { return !laser; });
    activeReflectedLasers = std::max(activeReflectedLasers - 1, 0);
}

void PortalSpawnable::DestroyPortal() {
    // Reflect, CloseLater and OnShootStart can all end up here; only the first call does anything.
    if (std::exchange(portalDestroyTriggered, true)) return;
    if (sr) sr->SetActive(false);
    if (auto ring = GetInChildren<Collider>()) ring->SetEnabled(false);
    SoundController::Play(SoundType::ElectricExplosion);
    if (auto particles = ParticlesController::Instance(); particles && spawnPosition)
        particles->PlayParticle(ParticleEnums::pinkExplosion, spawnPosition->transform.Position(), Vec3::One() * 2);
    // The helper may open its next portal at once, though this object lasts 5 seconds more.
    if (helperShield) helperShield->isPortalUp = false;
    DestroyAfter(Ref<SceneObject>(Object()), 5);
}
