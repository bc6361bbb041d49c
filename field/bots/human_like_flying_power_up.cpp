// How an opponent that feels like a person uses what moves between the castles: a crate may
// change who fires at what, and for a good moment it waits a while.
#include <algorithm>
#include <array>

#include "engine/base/format.h"
#include "engine/math/direction.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/bots/human_like_aim_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_debug_logger.h"
#include "field/bots/predicted_path.h"
#include "field/castle/castle_manager.h"
#include "field/combat/power_ups/boost_power_up.h"
#include "field/combat/power_ups/power_up.h"
#include "field/combat/power_ups/power_up_controller.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/units/agent.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/catalogue/projectile_data.h"
#include "player/catalogue/unit_data.h"

namespace Ravelok::HumanLikeBots {

namespace {

void Tell(std::string_view text, const auto&... values) { HumanLikeBotDebugLogger::Tell(text, values...); }

const char* NameOf(Boosts boost) { return std::array{"damageUp", "explosionRadiusUp", "meteorStrike"}[size_t(boost)]; }

Ref<SceneObject> ActivePowerUp() {
    auto all = PowerUpsController::instance;
    return all ? all->activePowerUp : nullptr;
}

std::vector<Ref<SceneObject>> Present(std::vector<Ref<SceneObject>> objects) {
    std::erase_if(objects, [](auto& object) { return !object; });
    return objects;
}

}  // namespace

Routine HumanLikeAimController::HandleFlyingPowerUp() {
    auto powerUp = ActivePowerUp();
    auto flying = powerUp ? powerUp->Get<PowerUpController>() : nullptr;
    auto boost = GetBoostTypeFromPowerUp(powerUp);
    isTargetingPowerUp = false;
    decision = {.roundNumber = currentRound,
                .timestamp = float(Time::Now()),
                .hasPowerUpsController = bool(PowerUpsController::instance),
                .hasActivePowerUp = bool(powerUp),
                .activePowerUpName = powerUp ? powerUp->name : "null",
                .hasPowerUpController = bool(flying),
                .boostType = boost ? NameOf(*boost) : "",
                .initialTargetType = plan.target.targetType,
                .maxWaitTime = HumanLikeConfig::Instance().maxPowerUpWaitTime};
    TesLog::Log(
        Format("[HumanLikeBot] PowerUp check: controller={0}, activePowerUp={1} ({2}), PowerUpController={3}",
               decision.hasPowerUpsController, decision.hasActivePowerUp, decision.activePowerUpName, bool(flying)),
        *this);
    DecideAboutPowerUp(boost);

    if (flying && plan.profile && !decision.skipPowerUpTargeting) {
        decision.enteredPowerUpHandling = true;
        if (plan.isBentForGate)
            decision.maxWaitTime = HumanLikeBotController::Config().aimConfig.combinedPowerupMaxWaitTime;
        double began = Time::Now();
        co_await HandlePowerUpTargeting(flying);
        if (decision.modifiedTargetUsed)
            Tell("[HumanLikeBot] Using lower target for powerup interception: Y={0:F1}", plan.aim.y);
        decision.powerUpWaitTime = float(Time::Now() - began);
    }
    CommitDecision();
}

// Whether to bother at all.
void HumanLikeAimController::DecideAboutPowerUp(std::optional<Boosts> boost) {
    bool isWinning = plan.profile && plan.profile->IsWinning();
    if (isWinning && boost == Boosts::explosionRadiusUp) UseBiggerBlast();
    bool aimsAtUnit = plan.target.targetType == "ExposedUnit" || plan.target.targetType == "HighValueUnit";
    if (isWinning && boost == Boosts::damageUp && !aimsAtUnit) {
        SkipPowerUp("DamageUp_NotExposedUnit");
        Tell("[HumanLikeBot] Skipping Damage Up powerup - not targeting exposed unit (target: {0})",
             plan.target.targetType);
    }

    auto& units = UnitsController::Instance()->enemyUnits;
    decision.firingUnitIndex = plan.unitIndex;
    if (plan.unitIndex < int(units.size()) && units[size_t(plan.unitIndex)]->unitData)
        decision.firingUnitId = units[size_t(plan.unitIndex)]->unitData->cardID;
    const HumanLikeBotConfigSO& config = HumanLikeBotController::Config();
    auto behavior = config.specialUnitConfig.GetBehavior(decision.firingUnitId);
    if (behavior && behavior->prioritizeGoodShotOverPowerup) SkipPowerUp("SpecialUnit_PrioritizeGoodShot");

    // Both at once, the gate on the ground and this one, is a lot to think of.
    if (!plan.isBentForGate || !decision.hasPowerUpController || decision.skipPowerUpTargeting) return;
    float chance =
        isWinning ? config.aimConfig.combinedPowerupChanceWinning : config.aimConfig.combinedPowerupChanceLosing;
    float roll = Random::Value();
    Tell(roll > chance ? "[HumanLikeBot] Ground+Flying combined: skipping flying powerup (roll {0:F2} > chance {1:F2})"
                       : "[HumanLikeBot] Ground+Flying combined: will also try flying powerup "
                         "(roll {0:F2} <= chance {1:F2})",
         roll, chance);
    if (roll > chance) SkipPowerUp(Format("CombinedGPU_RollFailed({0:F2}>{1:F2})", roll, chance));
}

void HumanLikeAimController::SkipPowerUp(const std::string& reason) {
    decision.skipPowerUpTargeting = true;
    decision.skipReason += (decision.skipReason.empty() ? "" : "+") + reason;
}

// Such a blast is best spent on what carries the castle.
void HumanLikeAimController::UseBiggerBlast() {
    int best = GetBestUnitForExplosionRadius(UnitsController::Instance()->enemyUnits);
    if (best < 0) return;
    plan.unitIndex = best;
    plan.target = {GetBottomChunkTarget(*BattleController::Instance()->castles[0], plan.profile.get()), "BottomChunk"};
    plan.aim = plan.target.position + CalculateAimOffset(plan.profile.get(), HumanLikeConfig::Instance(), best);
    Tell(
        "[HumanLikeBot] Explosion Radius powerup - using unit '{0}' (index {1}) and targeting bottom for max "
        "destruction",
        UnitsController::Instance()->enemyUnits[size_t(best)]->unitData->cardID, best);
}

void HumanLikeAimController::CommitDecision() {
    constexpr size_t mostLogs = 30;
    decision.actuallyTargetedPowerUp = isTargetingPowerUp;
    if (decision.outcome.empty())
        decision.outcome = !decision.hasPowerUpController  ? "NoPowerUpController"
                           : !plan.profile                 ? "NoProfile"
                           : decision.skipPowerUpTargeting ? "Skipped"
                                                           : "NoIntercept";
    if (decision.hasActivePowerUp)
        HumanLikeBotDebugLogger::LogDecision(
            currentRound, "power-up", decision.boostType.empty() ? decision.activePowerUpName : decision.boostType,
            decision.shouldTarget ? Format("a chance of {0:P0}", decision.winnerChance) : "",
            decision.skipReason.empty() ? decision.outcome : decision.skipReason);
    powerUpDecisionLogs->push_back(decision);
    if (powerUpDecisionLogs->size() > mostLogs) powerUpDecisionLogs->erase(powerUpDecisionLogs->begin());
}

// Weak opponents of the first arenas don't look what they fly into.
bool HumanLikeAimController::ShallAvoidPowerUp() const {
    if (plan.profile->IsWinning() || !decision.hasAvoids) return true;
    auto arenas = ArenaProgressionController::Instance();
    float arena = arenas ? float(arenas->GetCurrentArenaIndex()) : 0;
    float ignoreChance = (1 - 0.5f * Clamp01(arena / 25)) * (1 - plan.profile->winIndex);
    bool shouldAvoid = Random::Value() > ignoreChance;
    Tell("[HumanLikeBot] Loser bot avoid check: winIndex={0:F2}, arena={1}, ignoreChance={2:P0}, shouldAvoid={3}",
         plan.profile->winIndex, arena, ignoreChance, shouldAvoid);
    return shouldAvoid;
}

bool HumanLikeAimController::ShallTargetPowerUp() {
    if (!decision.hasTargets) return false;
    const AimConfigSO& config = HumanLikeBotController::Config().aimConfig;
    decision.winnerChance = plan.profile->IsWinning() ? config.winningBotPowerupChance
                                                      : config.GetLosingBotPowerupChance(plan.profile->winIndex);
    decision.chanceRoll = Random::Value();
    return decision.chanceRoll <= decision.winnerChance;
}

Routine HumanLikeAimController::HandlePowerUpTargeting(Ref<PowerUpController> flying) {
    Objects targets = Present(flying->botTargetTransform), avoids = Present(flying->botAvoidTargetTransform);
    if (targets.empty() && avoids.empty()) {
        targets.push_back(flying->Object());
        Tell("[HumanLikeBot] PowerUp has no target/avoid transforms, using main transform as fallback");
    }
    Tell("[HumanLikeBot] PowerUp '{0}' transforms: targets={1}, avoids={2}", flying->Object()->name, targets.size(),
         avoids.size());
    decision.hasTargets = !targets.empty();
    decision.hasAvoids = !avoids.empty();
    decision.shouldAvoid = ShallAvoidPowerUp();
    decision.shouldTarget = ShallTargetPowerUp();
    Tell("[HumanLikeBot] PowerUp handling: hasTargets={0}, hasAvoids={1}, shouldAvoid={2}, shouldTarget={3}",
         decision.hasTargets, decision.hasAvoids, decision.shouldAvoid, decision.shouldTarget);
    decision.outcome = "NoAction";
    if (!decision.shouldAvoid && !decision.shouldTarget) co_return;

    const double begin = Time::Now();
    while (Time::Now() - begin < decision.maxWaitTime) {
        float pause = WatchPowerUp(targets, avoids, float(Time::Now() - begin));
        if (pause == 0) co_return;
        co_await Seconds(pause);
    }
    Tell("[HumanLikeBot] Max wait time ({0}s) exceeded, shooting anyway", decision.maxWaitTime);
    decision.outcome = "MaxWaitExceeded";
}

// How long to wait before the next look; 0 when it is time to fire.
float HumanLikeAimController::WatchPowerUp(const Objects& targets, const Objects& avoids, float waited) {
    constexpr float untilFree = 0.2f, untilMet = 0.1f;
    auto fireNow = [this](const char* outcome) {
        decision.outcome = outcome;
        return 0.f;
    };
    auto muzzle = MuzzleOf(plan.unitIndex);
    if (!muzzle) return fireNow("NoIntercept");
    if (!ActivePowerUp()) {
        Tell("[HumanLikeBot] PowerUp disappeared after {0:F1}s", waited);
        return fireNow("PowerUpDisappeared");
    }
    const bool isWholeSecond = std::abs(waited - Round(waited)) < untilMet / 2;
    if (decision.shouldAvoid && WouldTrajectoryHitTransforms(*muzzle, plan.aim, avoids, plan.unitIndex)) {
        if (isWholeSecond) Tell("[HumanLikeBot] Waiting to avoid powerup... elapsed={0:F1}s", waited);
        return untilFree;
    }
    if (!decision.shouldTarget) return fireNow("ShootNow");
    const auto prediction = PredictPowerUpInterception(*muzzle, plan.aim, targets, plan.unitIndex);
    isTargetingPowerUp = prediction.canIntercept;
    if (isTargetingPowerUp) {
        Tell("[HumanLikeBot] PowerUp intercept predicted! Travel time={0:F2}s, shooting now after {1:F1}s wait",
             prediction.projectileTravelTime, waited);
        return fireNow("InterceptShootNow");
    }

    // It doesn't come: perhaps it is easier to meet farther down.
    if (waited >= decision.maxWaitTime / 2 && !decision.modifiedTargetUsed) {
        Vec3 lower = TryGetLowerTargetForPowerUp(plan.aim);
        decision.modifiedTargetUsed = lower != plan.aim;
        if (decision.modifiedTargetUsed)
            Tell("[HumanLikeBot] Repicking lower target for powerup: Y {0:F1} -> {1:F1}", plan.aim.y, lower.y);
        plan.aim = lower;
    }
    if (isWholeSecond) Tell("[HumanLikeBot] Waiting for powerup target... elapsed={0:F1}s", waited);
    return untilMet;
}

HumanLikeAimController::PowerUpInterceptionPrediction HumanLikeAimController::PredictPowerUpInterception(
    Vec3 start, Vec3 target, const Objects& objects, int unitIndex) {
    constexpr float nearEnough = 2;
    PowerUpInterceptionPrediction prediction;
    auto powerUp = ActivePowerUp();
    auto flying = powerUp ? powerUp->Get<PowerUpController>() : nullptr;
    auto path = PredictedPath::Of(start.XY(), target.XY(), unitIndex);
    if (!flying || !path) return prediction;
    path->velocity = Turned(path->velocity, path->slip);

    for (const auto& object : objects) {
        if (!object) continue;
        Vec3 place = object->transform.Position();
        if (place.x < std::min(start.x, target.x) || place.x > std::max(start.x, target.x)) continue;
        auto time = path->TimeTo(place.x);
        if (!time) continue;
        prediction.projectileTravelTime = *time;
        prediction.trajectoryY = path->HeightAfter(*time);
        prediction.predictedPowerUpY = place.y - flying->Place().Position().y + PredictPowerUpYPosition(*flying, *time);
        if (std::abs(prediction.trajectoryY - prediction.predictedPowerUpY) >= HalfHeight(*object) + nearEnough)
            continue;
        prediction.canIntercept = true;
        prediction.interceptPosition = {place.x, prediction.predictedPowerUpY, place.z};
        break;
    }
    return prediction;
}

float HumanLikeAimController::PredictPowerUpYPosition(const PowerUpController& flying, float timeDelta) {
    constexpr float untilItMoves = 3;
    float moving = std::max(flying.canStartTime + timeDelta - std::max(flying.canStartTime, untilItMoves), 0.f);
    auto heightAt = [&](float clock) {
        return PowerUpController::EvaluateMovementStatic(clock * flying.frequency, flying.movementType);
    };
    return (heightAt(flying.increment + moving) - heightAt(flying.increment)) * PowerUpController::TravelDistance +
           flying.Place().Position().y;
}

// Halfway down to it.
Vec3 HumanLikeAimController::TryGetLowerTargetForPowerUp(Vec3 currentTarget) {
    constexpr float lowest = -5, worthIt = 1;
    auto powerUp = ActivePowerUp();
    if (!powerUp || currentTarget.y <= powerUp->transform.Position().y) return currentTarget;
    float y = std::max((currentTarget.y + powerUp->transform.Position().y) / 2, lowest);
    return std::abs(currentTarget.y - y) < worthIt ? currentTarget : Vec3(currentTarget.x, y, currentTarget.z);
}

std::optional<Vec3> HumanLikeAimController::TryGetPowerUpTarget() {
    auto flying = ActivePowerUp();
    auto powerUp = flying ? flying->GetInChildren<PowerUp>() : nullptr;
    return powerUp && powerUp->amount > 0 ? std::optional(flying->transform.Position()) : std::nullopt;
}

std::optional<Boosts> HumanLikeAimController::GetBoostTypeFromPowerUp(const Ref<SceneObject>& powerUp) {
    auto crate = powerUp ? powerUp->GetInChildren<BoostPowerUp>() : nullptr;
    return crate ? std::optional(crate->boostType) : std::nullopt;
}

// One whose blast isn't spread over many small ones, if there is one.
int HumanLikeAimController::GetBestUnitForExplosionRadius(const Units& units) {
    for (bool needsSingleShot : {true, false}) {
        int best = -1, most = 0;
        for (int i = 0; i < int(units.size()); ++i) {
            auto& data = units[size_t(i)]->unitData;
            if (!data || (needsSingleShot && (!data->projectileData || data->projectileData->amount != 1))) continue;
            if (data->castleDestructionPriorityWeight <= most) continue;
            most = data->castleDestructionPriorityWeight;
            best = i;
        }
        if (best >= 0) return best;
    }
    return -1;
}

}  // namespace Ravelok::HumanLikeBots
