#pragma once
#include <memory>

#include "core/global_events.h"
#include "engine/object/component.h"

class HealthBar;
class HelperItem;
class HelperSlotUI;
struct HelperItemSO;

// What stands in an item slot of a castle and helps its side. All kinds have this in common: they are armed until
// their shots are spent, recharge for some of their owner's turns, and suffer with the castle's foot.
class General_CastleHelperItem : public Component {
public:
    // Set in the template.
    Ref<HelperItem> helperItem;
    std::shared_ptr<HelperItemSO> helperItemSO;
    bool cooldownOnTurnStart = false;  // it recharges when a turn begins, not when it ends

    bool active = true;  // armed
    bool defenseCurrentlyActive = false;
    int maxAmmo = 0, currentAmmo = 0;
    float baseStat = 0;  // the kind's main number, at this level
    int level = 1;       // counted from 0 once it is placed
    int turnsPassedSinceCoolDownStarted = 0;
    float maxHealth = 5, currentHealth = 0;
    Ref<HealthBar> _hpUI;
    int cooldown = 0;
    PlayingSide playingSide = PlayingSide::None;
    Ref<HelperSlotUI> helperSlotUI;
    bool _destroyed = false;
    bool canIncreaseCooldown = true;

    // The level counts from 1; an opponent's also from 0.
    void Init(PlayingSide _playingSide, Ref<HelperSlotUI> _helperSlotUI, int _level);
    void UpdateStatusOnTurnStarted(PlayingSide side);
    void UpdateStatusOnTurnEnd(PlayingSide side);
    void ReduceAmmo();
    void SetHealth();
    // The castle's foot was hit.
    void ReduceHealthPercent(PlayingSide sideHit, float multiplier);
    void ReduceHealth(float damage);
    void DestroyItemPermanently();

    void OnDestroyed() override;

private:
    void Recharge();
    int ShowAmmo(int ammo) const;
};
