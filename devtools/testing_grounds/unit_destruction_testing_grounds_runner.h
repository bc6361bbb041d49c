#pragma once
#include <functional>

#include "devtools/testing_grounds/unit_destruction_testing_grounds_params.h"
#include "engine/math/vector.h"

class CastleManager;
class UnitDestructionTestingGroundsHarness;

// Lays out the testing grounds: a lane for each unit, with a castle of its own to shoot at. They stand in the scene of
// the menu, far below it, with all controllers of a battle; after them the scene begins anew.
class UnitDestructionTestingGroundsRunner : public Component {
public:
    using Params = UnitDestructionTestingGroundsParams;
    using Lane = UnitDestructionTestingGroundsLane;

    // Set by the scene.
    Ref<UnitDestructionTestingGroundsHarness> harness;
    std::function<Ref<CastleManager>(Vec2 place)> addEnemyCastle;  // not built yet

    std::optional<Params> lastParams;  // with castles of a size that can be built

    void Run(const Params& params);
    // The same again for other units.
    void RefreshSelectedUnits(std::vector<std::string> unitIds);
    void RegenerateCastle(Lane& lane);

    // To the unit and its shots; the game's own records stay as they are.
    static void ApplyBalanceOverrides(Agent& agent);
    void ReapplyBalanceOverrides();
    void InitLevelsForSpawnedUnits(int displayLevel);

private:
    Lane AddLane(const std::string& cardID, int index);
    void AddGround(const Ref<SceneObject>& lane) const;
    Ref<Agent> AddUnit(const std::string& cardID, const Ref<SceneObject>& lane) const;
    Ref<SceneObject> AddCastle(const Ref<SceneObject>& lane) const;

    Ref<SceneObject> root;  // of all lanes
};
