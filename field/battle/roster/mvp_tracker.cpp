#include "field/battle/roster/mvp_tracker.h"

#include <algorithm>

#include "core/tes_log.h"
#include "engine/base/format.h"
#include "field/battle/roster/units_controller.h"
#include "field/combat/units/agent.h"

namespace {

void Recount(MVPTracker::UnitStats& unit) {
    unit.totalPoints = unit.castleDamagePercent + unit.unitKills * unit.UNIT_KILL_POINTS;
}

void Tell(const MVPTracker::UnitStats& unit, int added, const char* what) {
    TesLog::Log(Format("[MVPTracker] {0} +{1} {2} pts → total: {3} (damage: {4}%, kills: {5})", unit.unitId, added,
                       what, unit.totalPoints, unit.castleDamagePercent, unit.unitKills));
}

}  // namespace

void MVPTracker::RegisterUnit(const std::string& unitId, PlayingSide playingSide) {
    if (!unitStatsMap.Find(unitId)) unitStatsMap[unitId] = {.unitId = unitId, .playingSide = playingSide};
}

void MVPTracker::SetUnitKillPointsForAll(int enemyUnits) {
    for (const auto& entry : unitStatsMap) {
        UnitStats& unit = *unitStatsMap.Find(entry.first);
        unit.UNIT_KILL_POINTS = enemyUnits > 0 ? 100 / enemyUnits : 0;
        Recount(unit);
    }
}

void MVPTracker::TrackCastleDamage(const std::string& unitId, int damagePoints) {
    UnitStats* unit = unitStatsMap.Find(unitId);
    if (!unit) return;
    unit->castleDamagePercent += damagePoints;
    Recount(*unit);
    Tell(*unit, damagePoints, "castle damage");
}

void MVPTracker::TrackUnitKill(const std::string& killerUnitId) {
    UnitStats* unit = unitStatsMap.Find(killerUnitId);
    if (!unit) return;
    ++unit->unitKills;
    Recount(*unit);
    Tell(*unit, unit->UNIT_KILL_POINTS, "kill");
}

void MVPTracker::SetUnitTombstone(const std::string& unitId, Ref<SceneObject> tombstone) {
    if (UnitStats* unit = unitStatsMap.Find(unitId)) unit->tombstone = tombstone;
}

std::optional<MVPTracker::MVPResult> MVPTracker::GetMVP(PlayingSide side) const {
    const UnitStats* best = nullptr;
    for (auto& [id, unit] : unitStatsMap)
        if (unit.playingSide == side && (!best || unit.totalPoints > best->totalPoints)) best = &unit;
    if (!best) return {};

    Vec3 position;
    if (best->tombstone) position = best->tombstone->transform.Position();
    if (auto rosters = UnitsController::Instance()) {
        const auto& units = rosters->UnitsOf(side);
        auto alive = std::find_if(units.begin(), units.end(),
                                  [&](const auto& unit) { return unit && unit->uniqueUnitId == best->unitId; });
        if (alive != units.end()) position = (*alive)->Place().Position();
    }
    return MVPResult{best->unitId, position, best->totalPoints, best->castleDamagePercent, best->unitKills};
}
