#include "field/combat/shots/bard_note_projectile.h"

#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"

void BardNoteProjectile::OnProjectileHit(bool hasHitcastle, bool isPortal) {
    const bool isFirstTime = !destroyed;
    Projectile::OnProjectileHit(hasHitcastle, isPortal);
    if (isPortal || !isFirstTime) return;
    for (const auto& hit : Physics::AllInCircle(Place().Position().XY(), checkerDistanceBard, castleMask))
        if (auto health = hit->Get<AgentHealth>(); health && !health->dead)
            hit->Get<Agent>()->SetUnitStatus(UnitStatus::DANCING);
}
