#include "field/combat/units/agent_health.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_units.h"
#include "field/battle/feats.h"
#include "field/battle/hud/health_bar.h"
#include "field/battle/hud/world_space_ui.h"
#include "field/battle/roster/units_controller.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/confusion.h"
#include "player/catalogue/unit_data.h"

void AgentHealth::SetUpHealth(float newMaxHealth, bool useFirstTimeSetup) {
    bool keepsWounds = useFirstTimeSetup && !firstTimeSetup;
    health = keepsWounds ? newMaxHealth - maxHealth + health : newMaxHealth;
    maxHealth = newMaxHealth;
    firstTimeSetup = false;
    agent = Get<Agent>();
    if (!healthBar)
        if (auto ui = WorldSpaceUI::Instance()) healthBar = ui->GetHealthBar(agent->playingSide, true, true);
    if (healthBar) healthBar->ForceChange(health / maxHealth, agent->level + 1);
}

void AgentHealth::TakeDamage(float damage, bool directHit) {
    if (dead || !canTakeDamage) return;
    health = std::clamp(health - damage, 0.f, maxHealth);
    if (damage < 0) {
        SoundController::Play(SoundType::Heal);
        if (healthBar) healthBar->OnHeal(health / maxHealth, -damage, Object());
    } else {
        After(0.1, [data = agent->unitData] { SoundControllerUnits::Play(data->hitSound, {.pitch = data->hitPitch}); });
        if (healthBar) healthBar->OnTakeDamage(health / maxHealth, damage, Object());
        if (directHit) Feats::onDirectHit();
    }
    if (health <= 0) Die();
}

float AgentHealth::GetVampireHealAmount() const { return std::min(0.35f * maxHealth, maxHealth - health); }

void AgentHealth::Die() {
    if (healthBar) healthBar->Unbind();
    healthBar = nullptr;
    dead = true;
    if (auto confusion = Get<Confusion>()) confusion->TriggerEndConfusion();
    onDeath();
    if (auto rosters = UnitsController::Instance()) rosters->UnitKilled(Object());
    agent->Explode();
    DestroyAfter(Object(), 3);
}

// Who leaves the crew in the menu gives the bar back, too.
void AgentHealth::OnDestroyed() {
    if (healthBar) healthBar->Unbind();
}
