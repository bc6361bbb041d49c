#include "field/battle/items/help_heal.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"

namespace {

bool IsWounded(const Ref<AgentHealth>& health) {
    return health && !health->dead && health->health < health->maxHealth - 0.001f;
}

}  // namespace

void HelpHeal::Init(PlayingSide _playingSide, int _level) {
    HelperItem::Init(_playingSide, _level);
    healFraction = generalCastleHelperItem->baseStat;
}

void HelpHeal::OnTurnStarted() {
    if (IsArmed()) Heal();
}

void HelpHeal::Heal() {
    auto units = UnitsController::Instance();
    if (!IsArmed() || healRoutine.IsRunning() || !units) return;
    std::vector<Ref<AgentHealth>> wounded;
    for (const auto& unit : units->UnitsOf(playingSide))
        if (unit && IsWounded(unit->agentHealth)) wounded.push_back(unit->agentHealth);
    if (wounded.empty()) return;
    if (auto particles = ParticlesController::Instance(); particles && healPosition)
        particles->PlayParticle(ParticleEnums::healEffect, healPosition->transform.Position());
    SoundController::Play(SoundType::Heal);
    healRoutine = Start(HealAfterDelay(std::move(wounded)));
}

Routine HelpHeal::HealAfterDelay(std::vector<Ref<AgentHealth>> targets) {
    co_await Seconds(healDelay);
    bool hasHealed = false;
    for (const auto& target : targets) {
        if (!IsWounded(target)) continue;
        const float amount = std::min(target->maxHealth * healFraction, target->maxHealth - target->health);
        if (amount < 1) continue;
        target->TakeDamage(-amount, false);
        hasHealed = true;
    }
    if (hasHealed) SpendShot();
}
