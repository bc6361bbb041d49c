/*
 * Stands as a wall with its own health, solid only while the other side plays. Init sets side and
 * level before the collider and the strength, which depend on them, and then borrows a health bar.
 * Turn events switch the collider, and ApplyDamage lowers the health until DestroyShield tells the
 * helper, hides the wall and removes the object shortly after.
 */
#include "field/battle/items/shield_spawnable.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "engine/physics/collider.h"
#include "field/battle/battle_controller.h"
#include "field/battle/hud/health_bar.h"
#include "field/battle/hud/world_space_ui.h"
#include "field/battle/items/helper_shield.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/particles_controller.h"

void ShieldSpawnable::Init(PlayingSide _playingSide, int _level, Ref<HelperShield> _helperShield) {
    Show(SoundType::Construction, ParticleEnums::dustCloudPoof, 1.5f);
    helperShield = _helperShield;
    playingSide = _playingSide;
    level = _level;
    auto battle = BattleController::Instance();
    // Without a battle the enemy counts as playing, which makes a player's wall solid and an
    // enemy's passable.
    ApplyTurnCollisionState(battle ? battle->CurrentSide() : PlayingSide::Enemy);
    SetStrength();
    if (playingSide == PlayingSide::Enemy) {
        const Vec3 scale = Place().LocalScale();
        Place().SetLocalScale({-scale.x, scale.y, scale.z});
    }
    auto markers = WorldSpaceUI::Instance();
    if (!_hpUI && markers) _hpUI = markers->GetHealthBar(playingSide, false, true);
    if (!_hpUI) return;
    _hpUI->SetFollowTarget(Object());
    _hpUI->Show();
    _hpUI->ForceChange(_hp / maxHP, level + 1);
}

// It bears some of the opponent's average blows.
void ShieldSpawnable::SetStrength() {
    auto units = UnitsController::Instance();
    const float blow = units ? units->ComputeAverageDamage(units->OpponentsOf(playingSide)) : 0;
    // With an average blow of 10 it bears 5.5 at level 1 and 7.5 at level 3.
    const float borne = blow * 0.35f + blow * float(level + 1) * 0.1f;
    // With no units or no damage to go by, the template's maxHP stays, so a strength of 0 never
    // becomes the divisor for the health bar.
    if (borne > 0) maxHP = borne;
    _hp = _maxHPComputed = maxHP;
}

// As large as the wall, and in its middle.
void ShieldSpawnable::Show(SoundType sound, ParticleEnums effect, float size) const {
    SoundController::Play(sound);
    const Vec3 middle = (sr ? sr->transform : Place()).Position();
    if (auto particles = ParticlesController::Instance()) particles->PlayParticle(effect, middle, Vec3::One() * size);
}

void ShieldSpawnable::ApplyTurnCollisionState(PlayingSide currentlyPlaying) {
    if (col) col->SetEnabled(!_isDestroyed && currentlyPlaying != playingSide);
}

void ShieldSpawnable::ApplyDamage(float dmg) {
    if (_isDestroyed) return;
    // Even a blow of 0 costs one point.
    const float amount = std::max(dmg, 1.f);
    _hp = std::max(_hp - amount, 0.f);
    if (_hpUI) _hpUI->OnTakeDamage(_hp / maxHP, amount, Object());
    if (_hp <= 0) DestroyShield();
}

// The percent is a fraction: 0.5 takes half of maxHP, though ApplyDamage still takes 1 point at
// least.
void ShieldSpawnable::ApplyDamagePercent(float percent) { ApplyDamage(maxHP * percent); }

void ShieldSpawnable::DestroyShield() {
    // Later calls end here, so the helper is told just once.
    if (std::exchange(_isDestroyed, true)) return;
    Show(SoundType::ElectricExplosion, ParticleEnums::electricExplosion, 1.8f);
    if (sr) sr->SetActive(false);
    if (helperShield) helperShield->OnShieldDestroyed();
    if (_hpUI) _hpUI->Hide();
    if (col) col->SetEnabled(false);
    Start(Vanish());
}

Routine ShieldSpawnable::Vanish() {
    co_await Seconds(0.2f);
    Destroy(Ref<SceneObject>(Object()));
}

void ShieldSpawnable::OnEnabled() {
    GlobalEvents::onTurnStart.Add(this, &ShieldSpawnable::ApplyTurnCollisionState);
    GlobalEvents::onTurnEnd.Add(this, &ShieldSpawnable::ApplyTurnCollisionState);
    auto battle = BattleController::Instance();
    // Before Init the side is None, and the collider's state is left to Init.
    if (playingSide != PlayingSide::None && battle) ApplyTurnCollisionState(battle->CurrentSide());
}

void ShieldSpawnable::OnDisabled() {
    // Matches the two additions in OnEnabled, which makes them again at the next enabling.
    GlobalEvents::onTurnStart.Remove(this, &ShieldSpawnable::ApplyTurnCollisionState);
    GlobalEvents::onTurnEnd.Remove(this, &ShieldSpawnable::ApplyTurnCollisionState);
}

// The bar was only lent.
void ShieldSpawnable::OnDestroyed() {
    if (_hpUI) _hpUI->Unbind();
}
