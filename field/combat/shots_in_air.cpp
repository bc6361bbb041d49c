#include "field/combat/shots_in_air.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "engine/base/log.h"
#include "engine/physics/rigid_body.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"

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

// Far above the castles nobody sees what flies, however large the screen is. Most of it falls down again.
bool ShotsInAir::IsAnythingToCome() const {
    constexpr float above = 10;
    auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
    if (!player || !enemy) return !unseen.empty() || !projectiles.empty();
    const float sky = std::max(player->GetMinMaxY().y, enemy->GetMinMaxY().y) + above;
    return !unseen.empty() || std::ranges::any_of(projectiles, [sky](const auto& flying) {
        const auto body = flying->template Get<RigidBody>();
        return flying->transform.Position().y < sky || (body && body->GravityScale() > 0);
    });
}

// Nobody waits long for what doesn't come. The shot is over then.
void ShotsInAir::Watch(bool isShotInProgress) {
    constexpr float longestWait = 6;
    TakeBackLost();
    secondsInVain = isShotInProgress && !IsAnythingToCome() ? secondsInVain + Time::Delta() : 0;
    if (secondsInVain < longestWait) return;
    Log::Error("A shot has waited in vain for " + std::to_string(projectilesAmount) + " projectiles, and ends");
    for (const auto& flying : std::exchange(projectiles, {})) Destroy(flying);
    StopPlayingWindWhistle();
    projectilesAmount = 0;
    onAllEnded();
}
