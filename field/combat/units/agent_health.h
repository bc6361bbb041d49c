#pragma once
#include "engine/object/component.h"

class Agent;
class HealthBar;

// How much a unit still bears. Whatever hurts or heals it goes through TakeDamage.
class AgentHealth : public Component {
public:
    float maxHealth = 100, health = 0;
    bool dead = false;
    Event<> onDeath;
    Ref<HealthBar> healthBar;  // lent while it lives
    Ref<Agent> agent;
    bool firstTimeSetup = true;
    bool canTakeDamage = true;

    // Heals it whole, or lets it keep its wounds.
    void SetUpHealth(float newMaxHealth, bool useFirstTimeSetup);
    // Below 0 heals.
    void TakeDamage(float damage, bool directHit);
    bool IsAtMaxHealth() const { return !dead && health >= maxHealth; }
    float GetVampireHealAmount() const;

    void OnDestroyed() override;

private:
    void Die();
};
