#pragma once
#include <optional>
#include <string>

#include "core/global_events.h"
#include "engine/data/ordered_map.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

// Finds the player's most valuable unit of a battle: the one whose shots have done the most.
class MVPTracker : public Component {
public:
    struct UnitStats {
        std::string unitId;
        PlayingSide playingSide = PlayingSide::None;
        int castleDamagePercent = 0;
        int unitKills = 0;
        int totalPoints = 0;
        Ref<SceneObject> tombstone;  // once it has died
        int UNIT_KILL_POINTS = 20;
    };
    struct MVPResult {
        std::string unitId;
        Vec3 position;  // zero: there is nothing to show
        int totalPoints = 0, castleDamagePercent = 0, unitKills = 0;
    };

    // None when the scene has no tracker.
    static Ref<MVPTracker> Instance() { return instance; }

    OrderedMap<UnitStats> unitStatsMap;  // in the order in which they came

    void RegisterUnit(const std::string& unitId, PlayingSide playingSide);
    // Killing all is worth as much as felling the castle.
    void SetUnitKillPointsForAll(int enemyUnits);
    void TrackCastleDamage(const std::string& unitId, int damagePoints);
    void TrackUnitKill(const std::string& killerUnitId);
    void SetUnitTombstone(const std::string& unitId, Ref<SceneObject> tombstone);
    std::optional<MVPResult> GetMVP(PlayingSide side) const;

    void OnWoken() override { instance = this; }

private:
    static inline Ref<MVPTracker> instance;
};
