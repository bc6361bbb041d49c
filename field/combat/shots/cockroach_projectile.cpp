#include "field/combat/shots/cockroach_projectile.h"

void CockroachProjectile::OnStarted() { anim->Set("Move", 1); }

void CockroachProjectile::StopMovingAndDestroy() {
    anim->Set("Move", 0);
    After(0.25, [this] { OpenUp(); });
}

void CockroachProjectile::OpenUp() { anim->Set("OpenUp", 1); }
