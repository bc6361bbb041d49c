#pragma once
#include <memory>
#include <vector>

#include "castle/unit_castle_position.h"
#include "core/mono_singleton.h"

class CastleMaker;
class CastleMovement;
class Material;
struct WheelData;

// The castle as the player builds it in the menu: which unit stands where, what a block costs. Before every match it
// gets both castles ready.
class CastleBuildingController : public MonoSingleton<CastleBuildingController> {
public:
    // Set by the scene.
    Ref<CastleMaker> castleMaker, enemyCastleMaker;
    std::shared_ptr<Material> d2dNoMask;             // of falling pieces; none: as they are
    std::vector<std::shared_ptr<WheelData>> wheels;  // what an enemy may drive; the first is the usual one
    Ref<CastleMovement> enemyMovement;

    std::vector<UnitCastlePosition> unitsInCastle;
    bool isBuilder = true, isInterior = false;
    bool isMoveTutorial = false;  // the player learns to move units: nothing else may be opened

    // Builds both battle castles, bakes them and reports them to the battle. Takes several frames.
    void FullyBuildCastles();

    // The player looks into the castle: its walls fade, or come back.
    void TriggerInterior();

    // The unit in the room of this cell, or -1.
    int GetUnitIndexByPosition(Vec2 point) const;
    // A new unit takes a free room by chance, if there is one.
    void AddNewUnit(int unitIndex, bool isSilent);
    void RemoveUnit(int unitIndex);

    // Prices in wood, of the next block and of a level; an upgrade also costs three times as many coins.
    int GetAdditionPrice() const;
    int GetSideAdditionPrice() const;  // in the ground row
    static int GetUpgradeWoodPrice(int index);
    static int PriceLinear(int index, int baseStep, int bumpStep, int bumpInterval);
    static int RoundUpToNearest5(int x) { return (x + 4) / 5 * 5; }
    bool CanBuyNewBuildingChunk() const;
    bool CheckIfCanBuyUpgrade() const;
    int HowManyUpgradable() const;
    // Whoever shows the badges of the castle screen listens here: is there something to buy, and how much of it?
    Event<bool, int> onAffordable;
    void CheckIfCanBuyBuilding();

    // How large the castles are.
    int GetCastleChunks() const;
    int GetEnemyCastleChunks() const;
    int GetCastleBuildingAmount() const { return GetCastleChunks() - 4; }
    int GetCastleUpgradingAmount() const;
    int GetSumOfCastleValuesFromGrid() const;
    struct ChunksStats {
        int upperBlocks = 0;
        float upperLevel = 0;
        int groundBlocks = 0;
        float groundLevel = 0;
    };
    ChunksStats GetCastleChunksStats() const;

protected:
    void OnInitialized() override;

private:
    Routine FullyBuildCastlesIE();
    void EquipEnemyWheel() const;
    static Routine BuildAndBake(Ref<CastleMaker> castle, bool isNew);
    void LoadUnits();
    void SaveUnits() const;
};
