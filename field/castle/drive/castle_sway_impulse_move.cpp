#include "field/castle/drive/castle_sway_impulse_move.h"

#include <algorithm>
#include <cmath>

#include "field/battle/battle_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_movement.h"

void CastleSwayImpulseMove::FindRig() {
    if (!castleMovement) castleMovement = GetInParents<CastleMovement>();
    if (!castleManager) castleManager = GetInChildren<CastleManager>();
    if (!castleManager) castleManager = GetInParents<CastleManager>();
}

void CastleSwayImpulseMove::TryImpulseMove(Vec2 direction, float swayStrength) {
    if (!enableImpulseMove) return;
    if (impulseCooldown > 0 && Time::Now() - lastImpulseTime < double(impulseCooldown)) return;
    FindRig();
    if (!castleMovement || !castleManager || std::abs(direction.x) < 0.01f) return;
    if (ignoreIfAlreadyMoving && std::abs(castleMovement->moveDirection) > 0.01f) return;
    float strength = baseMoveFactor + strengthToMoveFactor * swayStrength;
    float moveFactor = std::clamp(std::copysign(strength, direction.x), -1.f, 1.f);
    if (!CanImpulseInDirection(moveFactor)) return;
    lastImpulseTime = Time::Now();
    impulseCoroutine.Stop();
    impulseCoroutine = Start(Shove(moveFactor));
}

Routine CastleSwayImpulseMove::Shove(float moveFactor) {
    if (!castleMovement) co_return;
    castleMovement->moveDirection = moveFactor;
    for (float seconds = 0; seconds < impulseDuration; seconds += Time::Delta()) co_await NextFrame();
    // Unless the player drives by now.
    if (castleMovement && std::abs(castleMovement->moveDirection - moveFactor) < 0.001f)
        castleMovement->moveDirection = 0;
}

bool CastleSwayImpulseMove::CanImpulseInDirection(float moveFactor) const {
    auto battle = BattleController::Instance();
    auto map = MapController::Instance();
    if (std::abs(moveFactor) < 0.01f || !battle || !map || !castleMovement || !castleManager) return false;
    auto player = battle->castles[0], enemy = battle->castles[1];
    if (!player || !enemy) return false;
    bool isLeft = moveFactor < 0, isPlayers = castleManager->playingSide == PlayingSide::Player;
    if (!(isLeft ? castleMovement->canMoveLeft : castleMovement->canMoveRight)) return false;

    Vec2 own = (isPlayers ? player : enemy)->GetMinMaxX();
    if (isLeft && map->leftBound && map->leftBound->transform.Position().x >= own.x) return false;
    if (!isLeft && map->rightBound && map->rightBound->transform.Position().x <= own.y) return false;

    float gap = std::abs(player->GetMinMaxX().y - enemy->GetMinMaxX().x);
    bool isTowardsOther = isPlayers != isLeft;
    return isTowardsOther ? gap > CastleMovement::nearestGap : gap < CastleMovement::widestGap;
}
