// How an opponent that feels like a person uses the gates on the ground.
#include <algorithm>

#include "engine/base/format.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/collider.h"
#include "field/bots/human_like_aim_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_debug_logger.h"
#include "field/bots/predicted_path.h"
#include "field/combat/power_ups/ground_power_up.h"
#include "field/combat/power_ups/power_ups_controller.h"

namespace Ravelok::HumanLikeBots {

namespace {

struct Gate {
    Ref<SceneObject> portal;
    bool multiplies = false;
    const char* label = "";
};

std::vector<Gate> Gates() {
    std::vector<Gate> gates;
    auto add = [&](const Ref<SceneObject>& strip, Ref<SceneObject> GroundPowerUp::*portal, const char* label) {
        auto powerUp = strip ? strip->Get<GroundPowerUp>() : nullptr;
        if (!powerUp || !((*powerUp).*portal)) return;
        gates.push_back({(*powerUp).*portal, powerUp->type == GroundPowerUpType::Multiplication, label});
    };
    if (auto all = PowerUpsController::instance) {
        add(all->activePlayerGroundPowerUp, &GroundPowerUp::playerPowerUp, "PlayerGPU_PlayerPortal");
        add(all->activeEnemyGroundPowerUp, &GroundPowerUp::enemyPowerUp, "EnemyGPU_EnemyPortal");
    }
    return gates;
}

}  // namespace

bool HumanLikeAimController::WouldTrajectoryHitTransform(Vec3 start, Vec3 target, const Ref<SceneObject>& object,
                                                         int unitIndex) {
    if (!object) return false;
    Vec3 place = object->transform.Position();
    if (place.x < std::min(start.x, target.x) || place.x > std::max(start.x, target.x)) return false;
    auto path = PredictedPath::Of(start.XY(), target.XY(), unitIndex);
    auto height = path ? path->HeightAt(place.x) : std::nullopt;
    return height && std::abs(*height - place.y) <= HalfHeight(*object);
}

bool HumanLikeAimController::WouldTrajectoryHitTransforms(Vec3 start, Vec3 target, const Objects& objects,
                                                          int unitIndex) {
    return std::ranges::any_of(
        objects, [&](auto& object) { return WouldTrajectoryHitTransform(start, target, object, unitIndex); });
}

Ref<SceneObject> HumanLikeAimController::GetTrajectoryHitTransform(Vec3 start, Vec3 target, const Objects& objects) {
    const auto hit = std::ranges::find_if(
        objects, [&](auto& object) { return WouldTrajectoryHitTransform(start, target, object, 0); });
    return hit == objects.end() ? nullptr : *hit;
}

float HumanLikeAimController::HalfHeight(const SceneObject& object) {
    auto shape = object.GetInChildren<Collider>();
    return (shape ? shape->Bounds().height : object.transform.Scale().y) / 2;
}

HumanLikeAimController::GateAim HumanLikeAimController::AdjustForGroundPowerUps(Vec3 start, Vec3 target,
                                                                                const Profile* profile, int unitIndex) {
    const AimConfigSO& config = HumanLikeBotController::Config().aimConfig;
    float chance = profile->IsWinning() ? config.winningBotGroundPowerupChance
                                        : Lerp(config.losingBotGroundPowerupChanceAtZero,
                                               config.losingBotGroundPowerupChanceAtOne, profile->winIndex);
    if (Random::Value() > chance) return {target, false, Format("Skipped (roll > {0:P0})", chance)};
    auto gates = Gates();
    if (gates.empty()) return {target, false, "No portals"};

    GateAim aim{target, false, ""};
    float most = config.groundPortalMaxYAdjustment, tolerance = config.groundPortalHitTolerance;
    for (const Gate& gate : gates) {
        // Each gate is judged by the aim that the former one has left.
        Vec3 place = gate.portal->transform.Position();
        auto path = PredictedPath::Of(start.XY(), aim.point.XY(), unitIndex);
        auto height = path ? path->HeightAt(place.x) : std::nullopt;
        if (!height) continue;
        float above = *height - place.y, change = 0;
        bool hits = std::abs(above) <= tolerance;
        if (gate.multiplies && !hits) change = std::clamp(-0.5f * above, -most, most);
        if (!gate.multiplies && hits) change = std::copysign(std::clamp(tolerance + 1, 1.f, most), above);
        aim.point.y += change;
        aim.adjusted |= change != 0;
        const char* text = gate.multiplies ? hits ? "[{0}: Mult, already hits] "
                                                  : "[{0}: Mult, aim toward portal (adj={1:+0.0;-0.0})] "
                           : hits          ? "[{0}: Sub, avoid portal (adj={1:+0.0;-0.0})] "
                                           : "[{0}: Sub, already misses] ";
        aim.text += Format(text, gate.label, change);
    }
    return aim;
}

void HumanLikeAimController::BendForGates() {
    auto muzzle = MuzzleOf(plan.unitIndex);
    if (!plan.profile || !muzzle) return;
    GateAim bent = AdjustForGroundPowerUps(*muzzle, plan.aim, plan.profile.get(), plan.unitIndex);
    plan.aim = bent.point;
    plan.isBentForGate = bent.adjusted;
    if (HumanLikeBotDebugLogger::IsListening())
        TesLog::Log("[HumanLikeBot] Ground PowerUp aiming: " + bent.text, *this);
}

}  // namespace Ravelok::HumanLikeBots
