#include "field/battle/items/general_castle_helper_item.h"

#include <algorithm>

#include "field/battle/hud/health_bar.h"
#include "field/battle/hud/world_space_ui.h"
#include "field/battle/items/helper_item.h"
#include "field/battle/items/helper_items_controller.h"
#include "field/battle/items/helper_slot_ui.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/particles_controller.h"

namespace {

// Of the average blow that the other side deals.
constexpr float blowsToBear = 1.3f;
constexpr float barHeight = 0.8f;

}  // namespace

void General_CastleHelperItem::Init(PlayingSide _playingSide, Ref<HelperSlotUI> _helperSlotUI, int _level) {
    const int steps = HelperItemSO::L(_level);
    helperSlotUI = _helperSlotUI;
    level = _level > 0 ? _level - 1 : _level;
    playingSide = _playingSide;
    GlobalEvents::onTurnEnd.Add(this, &General_CastleHelperItem::UpdateStatusOnTurnEnd);
    GlobalEvents::onTurnStart.Add(this, &General_CastleHelperItem::UpdateStatusOnTurnStarted);
    cooldown = helperItemSO->GetCooldown(_level);
    baseStat = helperItemSO->baseStat + helperItemSO->statIncreasePerLevel * float(steps);
    maxAmmo = currentAmmo = helperItemSO->baseAmmo + helperItemSO->ammoIncPerLevel * steps;
    if (helperItem) helperItem->Init(playingSide, level);
    GlobalEvents::onBottomPartHit.Add(this, &General_CastleHelperItem::ReduceHealthPercent);
    GlobalEvents::OnMatchStarted.Add(this, &General_CastleHelperItem::SetHealth);
}

void General_CastleHelperItem::UpdateStatusOnTurnStarted(PlayingSide side) {
    if (side != playingSide || _destroyed) return;
    if (helperItem) helperItem->OnTurnStarted();
    if (cooldownOnTurnStart) Recharge();
}

void General_CastleHelperItem::UpdateStatusOnTurnEnd(PlayingSide side) {
    if (side != playingSide || _destroyed) return;
    if (helperItem) helperItem->OnTurnEnded();
    if (!cooldownOnTurnStart) Recharge();
}

void General_CastleHelperItem::Recharge() {
    if (!canIncreaseCooldown || active) return;
    const float passed = cooldown > 0 ? float(turnsPassedSinceCoolDownStarted) / float(cooldown) : 1;
    if (helperSlotUI) helperSlotUI->ChangeCooldownProgress(1 - passed);
    if (turnsPassedSinceCoolDownStarted < cooldown) {
        ++turnsPassedSinceCoolDownStarted;
        return;
    }
    ShowAmmo(currentAmmo);
    active = true;
    turnsPassedSinceCoolDownStarted = 0;
    if (helperSlotUI) helperSlotUI->ToggleCooldownShading(false);
}

int General_CastleHelperItem::ShowAmmo(int ammo) const {
    auto items = HelperItemsController::Instance();
    return items ? items->UpdateAmoText(helperItemSO->ID, ammo, playingSide) : 0;
}

void General_CastleHelperItem::ReduceAmmo() {
    currentAmmo = std::max(currentAmmo - 1, 0);
    ShowAmmo(currentAmmo);
    if (currentAmmo > 0 || !active) return;
    active = false;
    currentAmmo = maxAmmo;
    if (!helperSlotUI) return;
    helperSlotUI->ToggleCooldownShading(true);
    helperSlotUI->ChangeCooldownProgress(1);
}

void General_CastleHelperItem::SetHealth() {
    auto units = UnitsController::Instance();
    const float blow = units ? units->ComputeAverageDamage(units->OpponentsOf(playingSide)) : 0;
    maxHealth = currentHealth = blow * float(level + 1) * blowsToBear;
    auto markers = WorldSpaceUI::Instance();
    if (!_hpUI && markers) _hpUI = markers->GetHealthBar(playingSide, true, true);
    if (!_hpUI) return;
    _hpUI->ForceChange(1, level + 1);
    _hpUI->offset = barHeight;
}

void General_CastleHelperItem::ReduceHealthPercent(PlayingSide sideHit, float multiplier) {
    if (sideHit != playingSide || _destroyed) return;
    ReduceHealth(maxHealth * std::clamp(multiplier * 0.15f - float(level) * 0.008f, 0.02f, 1.f));
}

void General_CastleHelperItem::ReduceHealth(float damage) {
    if (damage <= 0 || _destroyed) return;
    currentHealth = std::max(currentHealth - damage, 0.f);
    if (_hpUI) _hpUI->OnTakeDamage(currentHealth / maxHealth, damage, Object());
    if (currentHealth <= 0) DestroyItemPermanently();
}

void General_CastleHelperItem::DestroyItemPermanently() {
    if (std::exchange(_destroyed, true)) return;
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::smallImpactExplosion, Place().Position());
    if (helperSlotUI) {
        helperSlotUI->ToggleHelperDestroyed(true);
        helperSlotUI->ToggleCooldownShading(false);
    }
    const int slot = ShowAmmo(0);
    if (helperItem) {
        helperItem->Object()->SetActive(false);
        helperItem->DestroyHelperItem();
    }
    auto items = HelperItemsController::Instance();
    const PlayingSide side = playingSide;
    if (items) --(side == PlayingSide::Player ? items->aliveItemsPlayer : items->aliveItemsEnemy);
    Destroy(Ref<SceneObject>(Object()));
    if (items) items->SpawnEmptyAfterDestroy(slot, int(side));
}

// The bar was only lent.
void General_CastleHelperItem::OnDestroyed() {
    if (_hpUI) _hpUI->Unbind();
}
