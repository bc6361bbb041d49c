// What of a castle still hides its units, and what there is to hit.
#include <algorithm>

#include "engine/physics/physics.h"
#include "field/battle/roster/units_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/tower_generator.h"
#include "field/combat/units/agent.h"

namespace {

bool IsBelow(const CastleManager& castle, Vec2 point) {
    const Transform& bottom = castle.bottomPoint->transform;
    return Dot(point - bottom.Position().XY() + Vec2{0, 0.1f}, bottom.Up().XY()) < 0;
}

LayerMask WallsOf(const CastleManager& castle) {
    return Layers::Mask({castle.playingSide == PlayingSide::Enemy ? Layers::EnemyCastle : Layers::PlayerCastle});
}

// The points of a grid, column by column, on which something stands.
template <class Condition>
std::vector<Vec2> PointsWithin(Vec2 columns, Vec2 rows, Condition isHit) {
    std::vector<Vec2> points;
    for (float x = columns.x; x <= columns.y; ++x)
        for (float y = rows.x; y <= rows.y; ++y)
            if (isHit(Vec2{x, y})) points.push_back({x, y});
    return points;
}

}  // namespace

bool UnitsController::IsExposed(Ref<Agent> agent, PlayingSide playingSide) {
    if (!agent || !agent->exposedPointsParent) return false;
    LayerMask walls = Layers::Mask({playingSide == PlayingSide::Player ? Layers::EnemyCastle : Layers::PlayerCastle});
    auto points = agent->exposedPointsParent->Children();
    auto open = std::count_if(points.begin(), points.end(), [walls](const auto& point) {
        return !Physics::At(point->transform.Position().XY(), walls);
    });
    return open * 5 > std::ptrdiff_t(points.size());
}

std::vector<Ref<Agent>> UnitsController::GetAllExposed(PlayingSide side) const {
    std::vector<Ref<Agent>> exposed;
    for (auto& unit : UnitsOf(side))
        if (IsExposed(unit, OpponentOf(side))) exposed.push_back(unit);
    return exposed;
}

bool UnitsController::IsPointOnCastle(Ref<CastleManager> castle, Vec2 point) {
    return !IsBelow(*castle, point) && Physics::At(point, WallsOf(*castle));
}

std::vector<Vec2> UnitsController::GetPointsOnCastle(Ref<CastleManager> castle) {
    return PointsWithin(castle->GetMinMaxX(), castle->GetMinMaxY(),
                        [&](Vec2 point) { return IsPointOnCastle(castle, point); });
}

std::vector<Vec2> UnitsController::GetPointsOnTower() {
    auto tower = TowerGenerator::Instance();
    if (!tower) return {};
    return PointsWithin({tower->minX, tower->maxX}, {tower->minY, tower->maxY}, [](Vec2 point) {
        const auto hit = Physics::At(point, Layers::Mask({Layers::Ground}));  // the ground itself lies there too
        return hit && hit->GetInParents<TowerGenerator>();
    });
}
