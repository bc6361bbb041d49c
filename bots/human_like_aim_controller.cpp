/*
 * Plays the opponent's turn as a routine: it pauses as if to think, chooses a unit and a target,
 * shifts the aim by an error and hands the shot to EnemyAimController. What one turn leaves
 * behind, the unit that fired and the health of the player's units before poison, is judged at the
 * start of the next. ResetForNewBattle must run between battles, or the first turn would judge a
 * shot of the last one. The bot controller and the adaptation may be absent; the turn then goes on
 * with plain defaults.
 */
#include "bots/human_like_aim_controller.h"

#include "battle/battle_controller.h"
#include "battle/unit_data.h"
#include "battle/units_controller.h"
#include "bots/enemy_aim_controller.h"
#include "bots/human_like_aim_adaptation.h"
#include "bots/human_like_bot_controller.h"
#include "castle/castle_manager.h"
#include "combat/agent.h"
#include "combat/agent_health.h"
#include "core/game/game_controller.h"
#include "engine/base/format.h"
#include "engine/math/random.h"

namespace Ravelok::HumanLikeBots {

namespace {

// Null for an index outside the list, such as -1, so callers must test the result.
const UnitData* DataOf(int unitIndex) {
    auto& units = UnitsController::Instance()->enemyUnits;
    return unitIndex >= 0 && unitIndex < int(units.size()) ? units[size_t(unitIndex)]->unitData.Get() : nullptr;
}

}  // namespace

void HumanLikeAimController::ResetForNewBattle() {
    currentRound = 0;
    modeDecided = false;
    lastSelectedUnitCardID.clear();
    poisoneerShouldRepeat = poisoneerShouldSkip = false;
    prePoisoneerUnitHealths.clear();
    destroyedBlocks.clear();
    if (auto adaptation = HumanLikeAimAdaptation::Instance()) adaptation->ResetForNewBattle();
}

// A turn that still runs is stopped first, so that two of them never fire side by side.
void HumanLikeAimController::StartAim() {
    StopAim();
    turn = Start(PickTargetAndShoot());
}

Routine HumanLikeAimController::PickTargetAndShoot() {
    ++currentRound;
    // Must come before this turn's unit overwrites lastSelectedUnitCardID, which tells whether the
    // last shot was poison.
    JudgePoisoneer();
    auto controller = HumanLikeBotController::Instance();
    auto profile = controller ? controller->currentProfile : nullptr;
    auto adaptation = HumanLikeAimAdaptation::Instance();
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    // The exchange stands first so that the flag is set in the first turn even without an
    // adaptation; the question is put at most once in a battle.
    if (!std::exchange(modeDecided, true) && adaptation) adaptation->ShouldTriggerAdaptation(profile.get());

    bool isQuick = profile && profile->IsWinning();
    co_await Seconds(isQuick ? Random::Range(0.8f, 1.2f) : Random::Range(1.f, 2.5f));

    auto battle = BattleController::Instance();
    auto units = UnitsController::Instance();
    // Asked after the pause, because units and castle may have gone while it lasted.
    if (units->enemyUnits.empty() || !battle->castles[0]) co_return;
    Units exposed = units->GetAllExposed(PlayingSide::Player);
    int unitIndex = SelectFiringUnit(profile.get(), exposed.empty());
    TargetResult target = SelectTargetAdvanced(profile.get(), exposed, config, DataOf(unitIndex));
    // The retry may change unitIndex, so the unit's data is fetched again below.
    if (target.targetType == "DeepInsideFailed") target = TryAnotherUnit(unitIndex, target, profile.get(), exposed);

    const UnitData* data = DataOf(unitIndex);
    std::string unitId = data ? data->cardID : "";
    lastSelectedUnitCardID = unitId;
    if (unitId == "Poisoneer") RememberHealths();

    // Static, because the reference to it is still used after the routine has been suspended
    // further down.
    static const SpecialUnitConfigSO ordinary;
    const SpecialUnitConfigSO& special =
        controller && controller->botConfig ? controller->botConfig->specialUnitConfig : ordinary;
    auto castle = battle->castles[0];
    Vec3 aim = special.AdjustTargetForUnit(unitId, target.position, castle->Place().Position(), castle.Get());
    Vec3 offset = CalculateAimOffset(profile.get(), config, unitIndex);
    if (adaptation) adaptation->RecordShot(unitIndex);
    if (config.enableAimLogging)
        TesLog::Log(Format("[HumanLikeBot] AIM: Target={0}, OriginalPos=({1:F1}, {2:F1}), Offset=({3:F2}, {4:F2})",
                           target.targetType, aim.x, aim.y, offset.x, offset.y),
                    *this);

    // Target and error are settled by now; only the shot itself waits for the game to let it
    // through.
    co_await Until([] { return GameController::Instance()->enterInGameStateDelayOver; });
    EnemyAimController::Instance()->FireAtTargetWithSettings(aim + offset, unitIndex, special.UsesHighArc(unitId),
                                                             special.GetPowerMultiplier(unitId));
}

// There is no way into the castle yet: somebody who needs none has the first try.
HumanLikeAimController::TargetResult HumanLikeAimController::TryAnotherUnit(int& unitIndex, TargetResult former,
                                                                            const Profile* profile,
                                                                            const Units& exposed) {
    // Falls back on the first other unit with a castle weight above 0, but prefers the first that
    // does not aim deep inside. If units 1 and 2 qualify and only 1 aims deep inside, 2 is taken;
    // if both do, 1 is. With nobody left, index and target stay as they were.
    std::optional<int> anybody;
    for (int i = 0; i < int(UnitsController::Instance()->enemyUnits.size()); ++i) {
        const UnitData* data = DataOf(i);
        if (i == unitIndex || !data || data->castleDestructionPriorityWeight <= 0) continue;
        if (!anybody) anybody = i;
        if (ResolveCastleShotPreference(data) == CastleShotType::DeepInside) continue;
        anybody = i;
        break;
    }
    if (!anybody) return former;
    unitIndex = *anybody;
    lastUnitSelectionReason = "DeepInside Retry (" + DataOf(unitIndex)->unitName + ")";
    return SelectTargetAdvanced(profile, exposed, HumanLikeConfig::Instance(), DataOf(unitIndex));
}

// Poison that still works calls for more of it; poison that hit nobody was a bad idea.
void HumanLikeAimController::JudgePoisoneer() {
    // With nothing to judge, both flags keep their values.
    if (lastSelectedUnitCardID != "Poisoneer" || prePoisoneerUnitHealths.empty()) return;
    bool hasHurt = false;
    poisoneerShouldRepeat = false;
    for (const HurtRecord& record : prePoisoneerUnitHealths) {
        // A unit that fell from 80 to 50 and lives asks for a repeat. One that died counts as
        // hurt, which prevents the skip, but asks for nothing.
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

// Without a profile the shot goes exactly where it was aimed. Otherwise the bot's own
// configuration, where there is one, replaces the general limit and takes the distance between the
// castles into account, or 0 if one is missing.
Vec3 HumanLikeAimController::CalculateAimOffset(const Profile* profile, const HumanLikeConfig& config, int unitIndex) {
    if (!profile) return {};
    float most = profile->IsWinning() ? config.hardBotAimOffset : config.easyBotAimOffset;
    auto controller = HumanLikeBotController::Instance();
    auto battle = BattleController::Instance();
    if (controller && controller->botConfig) {
        bool hasBoth = battle && battle->castles[0] && battle->castles[1];
        float distance =
            hasBoth ? Distance(battle->castles[0]->Place().Position(), battle->castles[1]->Place().Position()) : 0;
        most = controller->botConfig->aimConfig.CalculateFinalOffset(profile->IsWinning(), profile->winIndex,
                                                                     profile->arenaIndex, distance);
    }

    if (auto adaptation = HumanLikeAimAdaptation::Instance(); adaptation && adaptation->IsAdaptationActive()) {
        float factor = adaptation->GetAimOffsetMultiplier(profile, unitIndex);
        // An active adaptation replaces chance by a given direction: a limit of 2 and a factor of
        // 1.5 multiply it by 3. A factor of 1 or less leaves the error to chance.
        if (factor > 1) return adaptation->GetAdaptationOffsetDirection() * (most * factor);
    }
    float x = Random::Range(-most, most);
    // The error in height is at most half of that to the side: a limit of 2 gives -2 to 2 across
    // and -1 to 1 up and down.
    return {x, Random::Range(-most / 2, most / 2)};
}

}  // namespace Ravelok::HumanLikeBots
