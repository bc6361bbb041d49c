#include "field/battle/items/helper_ice_cannon.h"

#include "field/battle/battle_controller.h"

void HelperIceCannon::Init(PlayingSide _playingSide, int _level) {
    HelperGun::Init(_playingSide, _level);
    direction = playingSide == PlayingSide::Enemy ? 1 : -1;
}

void HelperIceCannon::OnTurnEnded() {
    constexpr float seconds = 2.5f;  // until the ice has arrived
    if (!IsArmed()) return;
    if (auto battle = BattleController::Instance()) battle->additionalDelayAfterTurnEnd = seconds;
    Shoot();
}

void HelperIceCannon::Shoot() {
    constexpr float force = 10;
    if (!IsArmed()) return;
    SpendShot();
    Fire(Vec2(-0.3f * float(direction), -1).Normalized(), force, OpponentOf(playingSide));
}
