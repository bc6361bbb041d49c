#pragma once
#include <vector>

#include "field/battle/items/helper_item.h"

class AgentHealth;

// Heals the wounded of its side before each of their turns.
class HelpHeal : public HelperItem {
public:
    float healFraction = 0.4f;  // of a unit's full health
    float healDelay = 0.35f;
    Ref<SceneObject> healPosition;  // set in the template

    RoutineHandle healRoutine;

    void Init(PlayingSide _playingSide, int _level) override;
    void OnTurnStarted() override;
    void Heal();
    Routine HealAfterDelay(std::vector<Ref<AgentHealth>> targets);
};
