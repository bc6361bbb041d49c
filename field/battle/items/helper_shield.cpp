/*
 * Puts a wall in front of the castle when a turn ends, or at the match's start if the opponent
 * goes first, and keeps the cooldown in step with it. GenerateShield stops the recharging and
 * marks the defence as active; the wall calls OnShieldDestroyed when it breaks, which makes room
 * for the next one.
 */
#include "field/battle/items/helper_shield.h"

#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/items/shield_spawnable.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"

void HelperShield::Init(PlayingSide _playingSide, int _level) {
    HelperItem::Init(_playingSide, _level);
    GlobalEvents::OnMatchStarted.Add(this, &HelperShield::OnMatchStarted);
}

void HelperShield::OnMatchStarted() {
    auto battle = BattleController::Instance();
    if (battle && IsArmed() && battle->CurrentSide() != playingSide) GenerateShield();
}

void HelperShield::OnTurnStarted() {
    // OnShieldDestroyed leaves this flag alone, so recharging resumes only at the next turn start
    // that finds no wall.
    if (!isShieldUp) generalCastleHelperItem->canIncreaseCooldown = true;
}

void HelperShield::OnTurnEnded() {
    if (IsArmed()) GenerateShield();
}

void HelperShield::GenerateShield() {
    auto castle = Blasts::CastleOf(playingSide);
    if (isShieldUp || !castle) return;
    generalCastleHelperItem->canIncreaseCooldown = false;
    const CastleMaker& maker = *castle->castleMaker;
    const Transform& place = castle->Place();
    auto wall = Instantiate(helperGeneratedShieldPrefab, Ref<SceneObject>(castle->Object()));
    wall->transform.SetUp(place.Up());
    // In a world 4 wide and 5 high the wall stands 2 in front of the middle and 1 to 2 below it.
    wall->transform.SetPosition(maker.GetMidPosition() +
                                place.Right() * (Forward(playingSide) * maker.GetWorldWidth() / 2) -
                                place.Up() * (Random::Range(0.2f, 0.4f) * maker.GetWorldHeight()));
    wall->Get<ShieldSpawnable>()->Init(playingSide, level, this);
    SpendShot();
    isShieldUp = true;
    generalCastleHelperItem->defenseCurrentlyActive = true;
}

void HelperShield::OnShieldDestroyed() {
    isShieldUp = false;
    generalCastleHelperItem->defenseCurrentlyActive = false;
}
