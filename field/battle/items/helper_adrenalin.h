#pragma once
#include <vector>

#include "field/battle/items/helper_item.h"

class Agent;
class AgentHealth;

// Shoots a needle into one of its own units before each of their turns, who then fights twice as hard.
class HelperAdrenalin : public HelperItem {
public:
    // Set in the template.
    float shootDelay = 0.35f, needleSpeed = 14, hitRadius = 0.15f, flightTimeout = 4;
    Ref<SceneObject> needleSpawnPosition, needlePrefab;

    RoutineHandle shootNeedleRoutine;
    Ref<General_CastleHelperItem> _castleHelper;

    void Init(PlayingSide _playingSide, int _level) override;
    void OnTurnStarted() override;
    void ShootNeedle();
    Routine ShootNeedleAfterDelay(Ref<AgentHealth> target);

    void OnDisabled() override;

private:
    std::vector<Ref<Agent>> WhoGains() const;
    void GiveBuff(AgentHealth& target) const;

    Ref<SceneObject> needle;  // in flight
};
