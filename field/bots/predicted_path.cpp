#include "field/bots/predicted_path.h"

#include <algorithm>
#include <cmath>

#include "field/battle/roster/units_controller.h"
#include "field/bots/ballistics.h"
#include "field/bots/enemy_aim_controller.h"
#include "field/combat/units/agent.h"
#include "player/catalogue/projectile_data.h"
#include "player/catalogue/unit_data.h"

std::optional<PredictedPath> PredictedPath::Of(Vec2 start, Vec2 target, int unitIndex) {
    auto& units = UnitsController::Instance()->enemyUnits;
    if (units.empty()) return {};
    auto& unit = units[size_t(std::clamp(unitIndex, 0, int(units.size()) - 1))];
    if (!unit->unitData || !unit->unitData->projectileData) return {};
    const ProjectileData& data = *unit->unitData->projectileData;
    auto fall = EnemyAimController::FallOf(unit, data);
    Vec3 velocity;
    for (bool high : {false, true})
        if (Ballistics::SolveArcAtFixedSpeedReversible(start, target, 0.9f * data.minMaxForce.y, high, velocity,
                                                       fall.gravity, fall.isUpwards))
            return PredictedPath{start, velocity.XY(), fall.isUpwards ? -fall.gravity : fall.gravity,
                                 (data.minMaxAngleRandomness.x + data.minMaxAngleRandomness.y) / 2};
    return {};
}

std::optional<float> PredictedPath::TimeTo(float x) const {
    float time = (x - start.x) / velocity.x;
    if (std::abs(velocity.x) < 0.01f || time < 0) return {};
    return time;
}

std::optional<float> PredictedPath::HeightAt(float x) const {
    auto time = TimeTo(x);
    return time ? std::optional(HeightAfter(*time)) : std::nullopt;
}
