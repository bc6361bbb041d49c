#include "field/combat/shots/beam_strike.h"

#include "core/sound_players/sound_controller.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/blasts.h"
#include "field/combat/obstacles.h"
#include "field/combat/units/agent_health.h"
#include "player/catalogue/projectile_data.h"
#include "ui/vibrations_controller.h"

void BeamStrike::At(Vec2 target) const {
    constexpr float ofOrb = 0.55f, bottomDamage = 0.02f;
    const bool isOrb = kind == Kind::MageOrb;
    const float size = radius * Blasts::PartFactorAt(target, data->checkerDistance, side);
    const auto hits = Physics::AllInCircle(target, isOrb ? ofOrb * size : radius, castleMask);
    SoundController::Play(SoundType::DestroySpell);
    Blasts::ShowExplosion(*data, target);
    VibrationsController::VibrateTiny();

    bool isCastleHit = false;
    Ref<CastleSway> sway;
    for (const auto& hit : hits) {
        if (!hit) continue;
        isCastleHit |= Blasts::IsOfCastle(*hit);
        if (!sway) sway = hit->GetInParents<CastleSway>();
        if (auto unit = hit->Get<AgentHealth>())
            unit->TakeDamage(damage, false);
        else if (hit->Object()->tag == "CastleBottomPart")
            Blasts::HitCastleBottom(*hit, side, true, bottomDamage);
        if (hit && Blasts::Cut(*hit, data->desShape, target, size, Random::Range(0.f, isOrb ? 1.f : 360.f)))
            Blasts::LeaveSoot(target, kind == Kind::DirectLaser ? radius : size, side);
    }
    Obstacles::BurstGoo(target, size / 2, {source, side}, true);
    if (!isCastleHit) return;
    using Impact = FeelController::FeelImpact;
    if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(Impact::Small);
    if (!sway) return;
    if (kind == Kind::DirectLaser)
        sway->SimulateImpactAt(target, Impact::Small, direction);
    else
        sway->SimulateImpactAt(target, Impact::Small, kind == Kind::Drone ? -0.05f : CastleSway::OfImpact);
}
