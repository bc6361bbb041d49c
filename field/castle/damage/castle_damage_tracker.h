#pragma once
#include "core/global_events.h"
#include "engine/object/component.h"

// Credits what the enemy's castle loses in a turn to the unit that fired.
class CastleDamageTracker : public Component {
public:
    static inline Ref<CastleDamageTracker> Instance;
    int enemyHealthAtTurnStart = 0;  // in percent

    void OnTurnStart(PlayingSide side);
    void OnTurnEnd(PlayingSide side);
    void ForceUpdateMVPStats() { OnTurnEnd(PlayingSide::Player); }

    void OnWoken() override { Instance = this; }
    void OnEnabled() override;
    void OnDisabled() override;
};
