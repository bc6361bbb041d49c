#include "field/combat/power_ups/boost_power_up.h"

#include "core/sound_players/sound_controller.h"
#include "engine/math/random.h"
#include "engine/motion/sequence.h"
#include "engine/motion/transform_tweens.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "field/combat/power_ups/power_up_controller.h"

void BoostPowerUp::DetectHit() {
    auto collider = Get<Collider>();
    if (!collider || !collider->IsEnabled()) return;
    collider->SetEnabled(false);
    ThrowPieces();
    if (holder) holder->SetActive(false);
    if (icon) {
        Sequence(icon).Append(Tweens::Scale(icon, 1.2f, 0.25f)).Wait(1).Append(Tweens::Scale(icon, 0, 0.5f));
    }
    if (auto controller = GetInParents<PowerUpController>()) controller->DestroyPowerUp();
    if (glowParticle) glowParticle->Stop();
    if (optionalText) Tweens::Scale(optionalText, 0, 0.5f);
    After(4, [this] { DestroyAll(); });

    const Vec3 at = Place().Position();
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::crateDestroyParticle, at);
    if (auto particles = ProjectilesParticlesController::Instance())
        particles->PlayParticle(ProjectileParticleEnums::darkOrangeExplosion, at);
    SoundController::Play(SoundType::DestroySpell);
}

void BoostPowerUp::ThrowPieces() {
    for (size_t i = 0; i < explosions.size(); ++i) {
        auto piece = explosions[i];
        const Vec3 way = explosionDirections[i]->transform.Position() - piece->transform.Position();
        piece->SetActive(true);
        piece->SetParent(nullptr);
        piece->Get<RigidBody>()->SetVelocity(way.XY() * (explosionForce * Random::ForTheEye().Range(0.6f, 1.3f)));
    }
}

void BoostPowerUp::DestroyAll() {
    for (const auto& piece : explosions)
        if (piece) Destroy(piece);
    Destroy(Ref(Object()));
}
