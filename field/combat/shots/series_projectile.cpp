#include "field/combat/shots/series_projectile.h"

#include "field/battlefield/projectiles_particles_controller.h"
#include "field/castle/damage/tower_generator.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/blasts.h"
#include "ui/vibrations_controller.h"

void SeriesProjectile::BeginSeries() {
    destroyed = true;
    Vanish();
}

bool SeriesProjectile::IsOnTower() const {
    return std::ranges::any_of(hits,
                               [](const auto& hit) { return hit && hit->template GetInParents<TowerGenerator>(); });
}

void SeriesProjectile::BlastOnce(Vec2 centre, const Charge& charge, int index) {
    constexpr float narrowing = 0.35f / 3;
    if (charge.isElectric) PlayEndEffects(false);
    auto effects = ProjectilesParticlesController::Instance();
    if (effects && charge.effect && projectileData->particleType == ParticleEnums::none)
        effects->PlayParticle(*charge.effect, centre);
    else
        Blasts::ShowExplosion(*projectileData, centre);
    VibrationsController::VibrateTiny();

    const float radius =
        explosionDistance * (charge.isElectric ? 1 : Blasts::PartFactorAt(centre, checkerDistance, playingSide));
    const float cut = radius * (charge.getsSmaller ? 1 - narrowing * float(index) : 1);
    const Blast blast{centre, radius, charge.leastShare, charge.reach, false, charge.blow};
    bool isCastleHit = false;
    Ref<CastleSway> sway;
    hits = Physics::AllInCircle(centre, explosionDistance, castleMask);
    for (const auto& hit : hits) {
        if (!hit) continue;
        isCastleHit |= Blasts::IsOfCastle(*hit);
        if (!sway) sway = hit->GetInParents<CastleSway>();
        if (!HurtUnit(*hit, blast) && Cut(*hit, centre, cut)) Blasts::LeaveSoot(centre, cut, playingSide);
    }
    CheckForGoo(0.4f * radius, centre, false, !charge.isElectric);
    if (!isCastleHit) return;
    if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(projectileData->impactFeedbackType);
    if (sway && !charge.isElectric)
        sway->SimulateImpactAt(centre, projectileData->impactFeedbackType, CastleSway::OfImpact);
    GlobalEvents::onCastleChunkDestroyed(playingSide);
}
