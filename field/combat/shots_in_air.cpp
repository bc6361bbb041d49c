#include "field/combat/shots_in_air.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "engine/base/log.h"

ShotsInAir::Ticket::Ticket(int amount) : left(amount) {
    if (instance) instance->AddProjectileToAmount(amount);
}

ShotsInAir::Ticket::~Ticket() {
    while (left > 0) GiveBack();
}

void ShotsInAir::Ticket::GiveBack() {
    --left;
    if (instance) instance->ProjectileDestroyed();
}

// Whoever fires more than he has booked is waited for as well.
void ShotsInAir::Ticket::Take() {
    if (left > 0)
        --left;
    else
        instance->AddProjectileToAmount(1);
}

void ShotsInAir::Ticket::Launch(const Ref<SceneObject>& projectile, bool playSound) {
    if (!instance) return;
    Take();
    instance->AddProjectile(projectile, playSound);
}

void ShotsInAir::Ticket::LaunchUnseen(const Ref<SceneObject>& projectile) {
    if (!instance) return;
    Take();
    instance->unseen.push_back(projectile);
}

void ShotsInAir::AddProjectile(const Ref<SceneObject>& projectile, bool playSound) {
    if (std::ranges::find(projectiles, projectile) == projectiles.end()) projectiles.push_back(projectile);
    auto sounds = SoundController::Instance();
    if (playSound && sounds && projectileSoundIndex < 0)
        projectileSoundIndex = sounds->PlaySoundEffect(SoundType::WindWhistle);
}

void ShotsInAir::End(const Ref<SceneObject>& projectile) {
    if (!instance || !projectile) return;
    if (std::erase(instance->projectiles, projectile) + std::erase(instance->unseen, projectile) == 0) return;
    instance->onEnded();
    if (instance->projectiles.empty()) StopPlayingWindWhistle();
    instance->ProjectileDestroyed();
}

void ShotsInAir::StopPlayingWindWhistle() {
    if (!instance) return;
    if (auto sounds = SoundController::Instance(); sounds && instance->projectileSoundIndex >= 0)
        sounds->StopPlayingSlowly(instance->projectileSoundIndex);
    instance->projectileSoundIndex = -1;
}

void ShotsInAir::ProjectileDestroyed() {
    projectilesAmount = std::max(projectilesAmount - 1, 0);
    if (projectilesAmount == 0) onAllEnded();
}

// One that was destroyed without a word has ended all the same.
void ShotsInAir::TakeBackLost() {
    for (auto lost = std::erase(projectiles, nullptr) + std::erase(unseen, nullptr); lost > 0; --lost)
        ProjectileDestroyed();
    if (projectiles.empty()) StopPlayingWindWhistle();
}

// A shot with nothing in the air for long is over, whatever was still expected.
void ShotsInAir::Watch(bool isShotInProgress) {
    constexpr float longestIdleShot = 10;
    TakeBackLost();
    const bool isIdle = isShotInProgress && projectiles.empty() && unseen.empty();
    emptyAirSeconds = isIdle ? emptyAirSeconds + Time::Delta() : 0;
    if (emptyAirSeconds < longestIdleShot) return;
    Log::Warning("A shot has waited in vain for " + std::to_string(projectilesAmount) + " projectiles, and ends");
    projectilesAmount = 0;
    onAllEnded();
}
