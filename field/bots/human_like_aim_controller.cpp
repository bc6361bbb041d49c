#include "field/bots/human_like_aim_controller.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/bots/enemy_aim_controller.h"
#include "field/bots/human_like_aim_adaptation.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_debug_logger.h"
#include "field/castle/castle_manager.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/shots/spike_projectile_visual.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "player/career/game_controller.h"
#include "player/catalogue/unit_data.h"

namespace Ravelok::HumanLikeBots {

namespace {

const UnitData* DataOf(int unitIndex) {
    auto& units = UnitsController::Instance()->enemyUnits;
    return unitIndex >= 0 && unitIndex < int(units.size()) ? units[size_t(unitIndex)]->unitData.Get() : nullptr;
}

std::string IdOf(int unitIndex) {
    const UnitData* data = DataOf(unitIndex);
    return data ? data->cardID : "";
}

}  // namespace

void HumanLikeAimController::ResetForNewBattle() {
    currentRound = 0;
    modeDecided = isCastleDestructionMode = false;
    lastSelectedUnitCardID.clear();
    poisoneerShouldRepeat = poisoneerShouldSkip = false;
    prePoisoneerUnitHealths.clear();
    destroyedBlocks.clear();
    if (auto adaptation = HumanLikeAimAdaptation::Instance()) adaptation->ResetForNewBattle();
}

void HumanLikeAimController::StartAim() {
    StopAim();
    turn = Start(PickTargetAndShoot());
}

Routine HumanLikeAimController::PickTargetAndShoot() {
    ++currentRound;
    JudgePoisoneer();
    auto controller = HumanLikeBotController::Instance();
    plan = {.profile = controller ? controller->currentProfile : nullptr};
    if (!std::exchange(modeDecided, true)) {
        isCastleDestructionMode = DecideCastleDestructionMode(plan.profile.get(), HumanLikeConfig::Instance());
        if (auto adaptation = HumanLikeAimAdaptation::Instance())
            adaptation->ShouldTriggerAdaptation(plan.profile.get());
    }
    co_await Seconds(plan.profile && plan.profile->IsWinning() ? Random::Range(0.8f, 1.2f) : Random::Range(1.f, 2.5f));

    if (UnitsController::Instance()->enemyUnits.empty() || !BattleController::Instance()->castles[0]) co_return;
    ChooseUnitAndTarget();
    Aim();
    BendForGates();
    co_await HandleFlyingPowerUp();
    co_await Until([] { return GameController::Instance()->enterInGameStateDelayOver; });
    Fire();
}

bool HumanLikeAimController::DecideCastleDestructionMode(const Profile* profile, const HumanLikeConfig& config) {
    if (!profile) return false;
    return Random::Value() < (profile->IsWinning() ? config.hardBotCastleDestructionModeChance
                                                   : config.easyBotCastleDestructionModeChance);
}

void HumanLikeAimController::ChooseUnitAndTarget() {
    Units exposed = UnitsController::Instance()->GetAllExposed(PlayingSide::Player);
    plan.unitIndex = SelectFiringUnit(plan.profile.get(), exposed.empty());
    plan.target =
        SelectTargetAdvanced(plan.profile.get(), exposed, HumanLikeConfig::Instance(), DataOf(plan.unitIndex));
    if (plan.target.targetType == "DeepInsideFailed") TryAnotherUnit(exposed);
    lastSelectedUnitCardID = IdOf(plan.unitIndex);
    if (lastSelectedUnitCardID == "Poisoneer") RememberHealths();
}

// There is no way into the castle yet: somebody who needs none has the first try.
void HumanLikeAimController::TryAnotherUnit(const Units& exposed) {
    std::optional<int> anybody, better;
    for (int i = 0; i < int(UnitsController::Instance()->enemyUnits.size()) && !better; ++i) {
        const UnitData* data = DataOf(i);
        if (i == plan.unitIndex || !data || data->castleDestructionPriorityWeight <= 0) continue;
        if (!anybody) anybody = i;
        if (ResolveCastleShotPreference(data) != CastleShotType::DeepInside) better = i;
    }
    if (!anybody) return;
    plan.unitIndex = better.value_or(*anybody);
    const UnitData* data = DataOf(plan.unitIndex);
    lastUnitSelectionReason = Format("DeepInside {0} ({1})", better ? "Retry" : "Fallback", data->unitName);
    plan.target = SelectTargetAdvanced(plan.profile.get(), exposed, HumanLikeConfig::Instance(), data);
}

void HumanLikeAimController::Aim() {
    auto castle = BattleController::Instance()->castles[0];
    const SpecialUnitConfigSO& special = HumanLikeBotController::Config().specialUnitConfig;
    const std::string unitId = IdOf(plan.unitIndex);
    plan.target.position =
        special.AdjustTargetForUnit(unitId, plan.target.position, castle->Place().Position(), castle.Get());
    auto behavior = special.GetBehavior(unitId);
    if (behavior && (behavior->targetDepthOffset > 0 || behavior->forcedTargetY >= 0 || behavior->shootOverTheCastle))
        HumanLikeBotDebugLogger::Tell(
            "[HumanLikeBot] Special unit '{0}' target adjusted: depthOffset={1}, forcedY={2}, shootOverCastle={3}",
            unitId, behavior->targetDepthOffset, behavior->forcedTargetY, behavior->shootOverTheCastle);
    const Vec3 offset = CalculateAimOffset(plan.profile.get(), HumanLikeConfig::Instance(), plan.unitIndex);
    plan.aim = plan.target.position + offset;
    if (auto adaptation = HumanLikeAimAdaptation::Instance()) adaptation->RecordShot(plan.unitIndex);
    LogAimDecision(offset);
}

void HumanLikeAimController::LogAimDecision(Vec3 offset) const {
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    const Vec3 meant = plan.target.position;
    const char* tier = !plan.profile ? "" : plan.profile->IsWinning() ? "Winning" : "Losing";
    const bool repeatsPoison = poisoneerShouldRepeat && IdOf(plan.unitIndex) == "Poisoneer";
    const std::string target = repeatsPoison ? "PoisoneerRepeat" : plan.target.targetType;
    if (HumanLikeBotDebugLogger::IsListening()) {
        auto adaptation = HumanLikeAimAdaptation::Instance();
        TesLog::Log(Format("[HumanLikeBot] ═══ SHOOTING DECISION ═══\n"
                           "[HumanLikeBot]   Target Type: {0}\n"
                           "[HumanLikeBot]   Castle Destruction Mode: {1}\n"
                           "[HumanLikeBot]   Aim Adaptation Active: {2}\n"
                           "[HumanLikeBot]   Original Pos: ({3:F1}, {4:F1})\n"
                           "[HumanLikeBot]   Aim Offset: ({5:F2}, {6:F2})\n"
                           "[HumanLikeBot]   Final Pos: ({7:F1}, {8:F1})\n"
                           "[HumanLikeBot]   Unit Index: {9}\n"
                           "[HumanLikeBot]   Tier: {10}",
                           target, isCastleDestructionMode, adaptation && adaptation->IsAdaptationActive(), meant.x,
                           meant.y, offset.x, offset.y, plan.aim.x, plan.aim.y, plan.unitIndex, tier),
                    *this);
    } else if (config.enableAimLogging) {
        TesLog::Log(Format("[HumanLikeBot] AIM: Target={0}, OriginalPos=({1:F1}, {2:F1}), Offset=({3:F2}, {4:F2}), "
                           "FinalPos=({5:F1}, {6:F1}), Tier={7}",
                           target, meant.x, meant.y, offset.x, offset.y, plan.aim.x, plan.aim.y, tier),
                    *this);
    }
}

void HumanLikeAimController::Fire() {
    const SpecialUnitConfigSO& special = HumanLikeBotController::Config().specialUnitConfig;
    const std::string unitId = IdOf(plan.unitIndex);
    if (special.RequiresManualTrigger(unitId))
        Start(HandleManualTriggerAfterDelay(unitId, special.GetManualTriggerDelay(unitId)));
    const bool highArc = special.UsesHighArc(unitId);
    const float power = special.GetPowerMultiplier(unitId);
    if (highArc || power != 1)
        HumanLikeBotDebugLogger::Tell("[HumanLikeBot] Special unit '{0}' trajectory: highArc={1}, powerMult={2}",
                                      unitId, highArc, power);
    EnemyAimController::Instance()->FireAtTargetWithSettings(plan.aim, plan.unitIndex, highArc, power);
}

// Where the player would tap.
Routine HumanLikeAimController::HandleManualTriggerAfterDelay(std::string unitId, float delay) {
    co_await Seconds(delay);
    for (const auto& projectile : SceneObject::FindAll<Projectile>()) {
        if (projectile->playingSide != PlayingSide::Enemy || !projectile->Is(unitId)) continue;
        if (unitId != "Spike" || std::exchange(projectile->triggeredSpike, true)) co_return;
        if (auto strikes = PowerUpsController::instance)
            strikes->TriggerSpike(projectile->level, projectile->Place().Position().XY(), PlayingSide::Enemy);
        if (auto visual = projectile->GetInChildren<SpikeProjectileVisual>()) visual->TriggerVisual();
        HumanLikeBotDebugLogger::Tell("[HumanLikeBot] Triggered Spike manually after {0}s delay", delay);
        co_return;
    }
}

// Poison that still works calls for more of it; poison that hit nobody was a bad idea.
void HumanLikeAimController::JudgePoisoneer() {
    if (lastSelectedUnitCardID != "Poisoneer" || prePoisoneerUnitHealths.empty()) return;
    bool hasHurt = false;
    poisoneerShouldRepeat = false;
    for (const HurtRecord& record : prePoisoneerUnitHealths) {
        if (!record.unit || !record.unit->agentHealth || record.unit->agentHealth->health >= record.health) continue;
        hasHurt = true;
        poisoneerShouldRepeat |= !record.unit->agentHealth->dead;
    }
    poisoneerShouldSkip = !hasHurt;
    prePoisoneerUnitHealths.clear();
}

void HumanLikeAimController::RememberHealths() {
    prePoisoneerUnitHealths.clear();
    for (const auto& unit : UnitsController::Instance()->playerUnits)
        if (unit && unit->agentHealth && !unit->agentHealth->dead)
            prePoisoneerUnitHealths.push_back({unit, unit->agentHealth->health});
}

std::optional<Vec3> HumanLikeAimController::MuzzleOf(int unitIndex) {
    auto& units = UnitsController::Instance()->enemyUnits;
    if (units.empty()) return {};
    auto& unit = units[size_t(std::clamp(unitIndex, 0, int(units.size()) - 1))];
    return unit->gunParent ? std::optional(unit->gunParent->transform.Position()) : std::nullopt;
}

float HumanLikeAimController::MostOffset(const Profile& profile, const HumanLikeConfig& config) {
    auto controller = HumanLikeBotController::Instance();
    auto battle = BattleController::Instance();
    float distance = 0;
    if (battle && battle->castles[0] && battle->castles[1])
        distance = Distance(battle->castles[0]->Place().Position(), battle->castles[1]->Place().Position());
    lastCalculatedMaxOffset = profile.IsWinning() ? config.hardBotAimOffset : config.easyBotAimOffset;
    if (controller && controller->botConfig)
        lastCalculatedMaxOffset = controller->botConfig->aimConfig.CalculateFinalOffset(
            profile.IsWinning(), profile.winIndex, profile.arenaIndex, distance);
    return lastCalculatedMaxOffset;
}

Vec3 HumanLikeAimController::CalculateAimOffset(const Profile* profile, const HumanLikeConfig& config, int unitIndex) {
    if (!profile) return {};
    const float most = MostOffset(*profile, config);
    if (auto adaptation = HumanLikeAimAdaptation::Instance(); adaptation && adaptation->IsAdaptationActive()) {
        float factor = adaptation->GetAimOffsetMultiplier(profile, unitIndex);
        if (factor > 1) return adaptation->GetAdaptationOffsetDirection() * (most * factor);
    }
    float x = Random::Range(-most, most);
    return {x, Random::Range(-most / 2, most / 2)};
}

}  // namespace Ravelok::HumanLikeBots
