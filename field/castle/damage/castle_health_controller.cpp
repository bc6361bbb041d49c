/*
 * Turns counts of standing pixels into a health share for each side and passes it on to the base
 * of the castle, the listeners for damage and the battle panel. RefreshHealth works out the share;
 * when it rounds to zero percent, EndCastle runs before the damage is told, so listeners already
 * find the side marked as destroyed.
 */
#include "field/castle/damage/castle_health_controller.h"

#include "engine/math/numbers.h"
#include "field/battle/battle_controller.h"
#include "field/battle/hud/main_ingame_panel.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_damage_tracker.h"
#include "field/castle/damage/castle_desctructable.h"
#include "field/castle/damage/combine_child_sprite_renderers.h"
#include "ui/panel_controller.h"

namespace {

constexpr float crumbs = 0.015f;  // the share of the pixels that no longer counts as a castle

}  // namespace

void CastleHealthController::RefreshHealth(PlayingSide side, int maxHealth, int currentHealth) {
    if (maxHealth <= 0) return;  // the castle is not baked yet
    const bool isPlayer = side == PlayingSide::Player;
    const float least = crumbs * float(maxHealth);
    // The crumbs come off both numbers, so a full castle still has 1 while one with 1.5 percent
    // left has 0. Of 10000 pixels 150 are crumbs, so 5075 standing ones give 4925 / 9850 = 0.5.
    const float factor = Clamp01((float(currentHealth) - least) / (float(maxHealth) - least));
    const float previous = std::exchange(isPlayer ? playerHealthFactor : enemyHealthFactor, factor);
    if (const auto& base = isPlayer ? playerBottomPart : enemyBottomPart) base->SetHealthFactor(factor);
    if (RoundToInt(double(factor * 100)) <= 0) EndCastle(side);
    if (factor < previous) OnCastleDamagedVisual(side, previous, factor);
    OnCastleTakeDamage(side);
}

void CastleHealthController::EndCastle(PlayingSide side) {
    const bool isPlayer = side == PlayingSide::Player;
    (isPlayer ? playerCastleDestroyed : enemyCastleDestroyed) = true;
    auto battle = BattleController::Instance();
    const auto castle = battle ? battle->castles[size_t(side)] : nullptr;
    if (castle) castle->SpawnFire();
    // For the enemy only the damage tracker is told, as at the end of the player's turn; for the
    // player the pieces that still stand are made to fall here.
    if (!isPlayer) {
        if (CastleDamageTracker::Instance) CastleDamageTracker::Instance->OnTurnEnd(PlayingSide::Player);
    } else if (castle) {
        for (const auto& piece : castle->StandingPieces()) piece->ActivateFallingFragment({}, true);
    }
}

void CastleHealthController::OnCastleTakeDamage(PlayingSide side) {
    auto panels = PanelController::Instance();
    if (!panels) return;
    if (auto panel = panels->GetPanel<MainIngamePanel>()) panel->OnCastleDamaged(side, HealthFactor(side));
}
