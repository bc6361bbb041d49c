#include "field/battle/items/helper_adrenalin.h"

#include "core/sound_players/sound_controller.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "player/catalogue/unit_data.h"

namespace {

void Show(SoundType sound, Vec3 at) {
    if (auto particles = ParticlesController::Instance()) particles->PlayParticle(ParticleEnums::adrenalinEffect, at);
    SoundController::Play(sound);
}

}  // namespace

void HelperAdrenalin::Init(PlayingSide _playingSide, int _level) {
    _castleHelper = GetInParents<General_CastleHelperItem>();
    HelperItem::Init(_playingSide, _level);
    if (playingSide == PlayingSide::Player) GlobalEvents::OnPanToPlayer.Add(this, &HelperAdrenalin::ShootNeedle);
}

void HelperAdrenalin::OnDisabled() {
    GlobalEvents::OnPanToPlayer.Remove(this, &HelperAdrenalin::ShootNeedle);
    shootNeedleRoutine.Stop();
    if (needle) Destroy(needle);
}

std::vector<Ref<Agent>> HelperAdrenalin::WhoGains() const {
    auto units = UnitsController::Instance();
    std::vector<Ref<Agent>> gaining = units ? units->UnitsOf(playingSide) : std::vector<Ref<Agent>>{};
    std::erase_if(gaining, [](const auto& unit) {
        return !unit || !unit->agentHealth || unit->agentHealth->dead ||
               !Shots::GainsByAdrenalin(*unit->unitData->projectileData);
    });
    return gaining;
}

// The player's needle waits until the camera looks.
void HelperAdrenalin::OnTurnStarted() {
    if (!IsArmed() || WhoGains().empty()) return;
    if (playingSide == PlayingSide::Enemy)
        ShootNeedle();
    else if (auto battle = BattleController::Instance())
        battle->aboutToUseAdrenalin = true;
}

void HelperAdrenalin::ShootNeedle() {
    const auto gaining = WhoGains();
    if (!IsArmed() || shootNeedleRoutine.IsRunning() || gaining.empty()) return;
    auto target = GetRandom(gaining);
    Show(SoundType::ImpulseSpell, needleSpawnPosition->transform.Position());
    const PlayingSide opponent = OpponentOf(playingSide);
    if (playingSide == PlayingSide::Player || UnitsController::IsExposed(target, opponent))
        shootNeedleRoutine = Start(ShootNeedleAfterDelay(target->agentHealth));
    else
        GiveBuff(*target->agentHealth);  // nobody can see behind the walls
}

void HelperAdrenalin::GiveBuff(AgentHealth& target) const {
    target.Get<Agent>()->ApplyAdrenalinBuff(level);
    SpendShot();
}

Routine HelperAdrenalin::ShootNeedleAfterDelay(Ref<AgentHealth> target) {
    const Vec2 chest(0, 0.5f);
    co_await Seconds(shootDelay);
    if (!target || target->dead) co_return;
    needle = Instantiate(needlePrefab, needleSpawnPosition->transform.Position());
    bool hasHit = false;
    for (float t = 0; t < flightTimeout && target && !target->dead; t += Time::Delta()) {
        const Vec2 aim = target->Place().Position().XY() + chest, at = needle->transform.Position().XY();
        hasHit = Distance(at, aim) <= hitRadius;
        if (hasHit) break;
        needle->transform.SetPosition(MoveTowards(at, aim, needleSpeed * Time::Delta()));
        needle->transform.SetRight((aim - at).Normalized());
        co_await NextFrame();
    }
    if (hasHit && target && !target->dead) {
        Show(SoundType::DestroySpell, target->Place().Position());
        GiveBuff(*target);
    }
    Destroy(needle);
}
