#include "field/castle/damage/castle_damage_tracker.h"

#include "engine/math/numbers.h"
#include "field/battle/roster/mvp_tracker.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/units/agent.h"

namespace {

int EnemyPercent() {
    auto health = CastleHealthController::Instance();
    return health ? RoundToInt(double(health->enemyHealthFactor * 100)) : 0;
}

}  // namespace

void CastleDamageTracker::OnEnabled() {
    GlobalEvents::onTurnStart.Add(this, &CastleDamageTracker::OnTurnStart);
    GlobalEvents::onTurnEnd.Add(this, &CastleDamageTracker::OnTurnEnd);
}

void CastleDamageTracker::OnDisabled() {
    GlobalEvents::onTurnStart.RemoveAllOf(this);
    GlobalEvents::onTurnEnd.RemoveAllOf(this);
}

void CastleDamageTracker::OnTurnStart(PlayingSide side) {
    if (side == PlayingSide::Player) enemyHealthAtTurnStart = EnemyPercent();
}

void CastleDamageTracker::OnTurnEnd(PlayingSide side) {
    auto health = CastleHealthController::Instance();
    if (side != PlayingSide::Player || !health) return;
    const int damage = enemyHealthAtTurnStart - (health->enemyCastleDestroyed ? 0 : EnemyPercent());
    if (damage <= 0) return;
    auto shots = ProjectileController::Instance();
    const auto shooter = shots ? shots->tempAgent : nullptr;
    if (!shooter || shooter->playingSide != PlayingSide::Player || shooter->uniqueUnitId.empty()) return;
    if (!MVPTracker::Instance()) return;
    MVPTracker::Instance()->TrackCastleDamage(shooter->uniqueUnitId, damage);
    enemyHealthAtTurnStart = EnemyPercent();
}
