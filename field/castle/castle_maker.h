#pragma once
#include <optional>
#include <vector>

#include "core/global_events.h"
#include "engine/math/color.h"
#include "engine/object/scene_object.h"
#include "field/castle/castle_grid.h"
#include "field/castle/unit_castle_position.h"

class BoxCollider;
class CastleManager;
class CastleMovement;
class CombineChildSpriteRenderers;
struct CastleLayout;

// Builds a castle from its grid: the blocks with their dark rims, the base, the rooms behind the walls and the units
// in them. In the menu it builds anew after every change; for a battle the blocks are baked into one picture that can
// be shot to pieces.
//
// Cells are passed as (column, row).
class CastleMaker : public Component {
public:
    using Objects = std::vector<Ref<SceneObject>>;

    // Set by the scene.
    Ref<SceneObject> holder, interiorHolder, bgsHolder, scafoldingHolder, castleBottomHolder, freezeHolder, legsHolder;
    Ref<SceneObject> leftEdge, rightEdge;
    Ref<SceneObject> castleUpgradeDataGO, castleUpgradeDataHolder;
    Ref<CombineChildSpriteRenderers> bottomPartCombiner;
    Color frozenColor = Color::Hex(0xA9E4FF);
    bool generateDestructable = false;  // bakes after every build
    float offsetHeightHelperItem = 0.4f;

    // The plan. Building marks the roofs in it; they are never saved.
    CastleGrid grid;
    bool initedRefs = false;
    Vec2 addedAtIndex{-100, -100};  // what the player has just built, for a puff of dust
    Ref<CastleMovement> castleMovement;

    // What the last full build has made.
    bool inBuildingProcess = false;
    bool alreadyBuilt = false;
    int wideAmount = 0;  // blocks in the ground row
    int castleBlocksAmount = 0;
    Objects bounds;  // at the castle's rim; everybody measures it by them
    Ref<BoxCollider> bottomCollider;
    Objects spawnPoints;  // where units stand; the first child of each holds the unit
    Objects interiorPieces;

    // The player's units, and the room of each.
    std::vector<UnitCastlePosition> unitsInCastle;

    // Whenever a castle has been built, also the enemy's.
    static inline Event<> onBuilt;
    // A castle in the menu is about to show what is being worked on: whoever knows puts up the scaffolding.
    static inline Event<CastleMaker&> onShowWorks;

    // Of the game's two castles. None without a battlefield.
    static Ref<CastleMaker> Of(PlayingSide side);

    void InitRefs();
    // With `buildInterior` everything is made anew. Without it, a castle that already stands gets ready for battle.
    void Build(bool buildInterior, bool canShowScafolding);
    void AddScaffolding(Vec2 cell);
    void HideScafolding();
    // Bakes the blocks and the base; takes three frames.
    void TriggerBuildCastleDestructible();
    // The player has moved units in the menu.
    void RefreshUnits();
    // The unit in the room of this cell, or -1.
    int GetUnitIndexByPosition(Vec2 point) const;
    // The enemy comes with as many as the player has, but two at least.
    static int MostEnemies();
    // Units that are not in the deck any more stay away.
    void LoadUnits();
    void SaveUnits() const;

    // Where the next block may stand, and (column, row, level) of those that can still grow.
    std::vector<Vec2> WhereCanAddElement() const;
    std::vector<Vec3> WhereCanUpgrade() const;
    Vec2 CheckIfCanAddAt(int column) const { return grid.CheckIfCanAddAt(column); }
    // Both save the castle at once. They trust their callers with the cell.
    void AddPartAtIndex(Vec2 point);
    void UpgradeElement(Vec2 point);

    int GetSmallesUpgradeLevel() const;
    bool HasUpgradeableCastleBlocks() const;
    std::optional<Vec2> GetRandomUpgradeableCastleBlock() const;
    int CountBuiltPartsInCastle() const;
    int GetCastleRealWidth() const;
    int GetCastleHeight() const;
    int GetCastleRegular() const;  // blocks above the ground row
    int GetCastleChunks() const;   // all blocks
    int GetSumOfUpgrades() const;
    float GetAverageUpgradeLevel() const;
    int GetBottomPartAverageUpgradeLevel() const;

    // From a column of the grid to the space of the castle.
    float GridToLocalX(float gridX) const { return gridX - gridCenterX; }
    // In world units.
    Vec2 GetMinMaxX() const;
    float GetWorldWidth() const;
    float GetWorldHeight() const;
    Vec3 GetMidPosition() const;
    Vec3 GetMidPositionAnchoredBottom() const;
    Ref<BoxCollider> GetBottomCollider() const { return bottomCollider; }
    Ref<BoxCollider> GetCastleBounds() const;

    // Moves the order part of the way towards "rightmost first": 0 leaves it, 1 sorts it.
    static void PartialSortByX(Objects& spawnPoints, float share);

private:
    struct BaseEnds {
        Ref<SceneObject> left, right;
    };

    PlayingSide Side() const;
    CastleGrid MakeGrid() const;
    void SaveGrid(Vec2 changed);
    void Clear();
    void BuildAnew(bool canShowScafolding);
    void PlaceItemSlots() const;
    void AddPiece(const CastleLayout& layout, size_t index);
    void Grow(const Ref<SceneObject>& picture, CastleGrid::Cell cell) const;
    void AddBounds(const CastleLayout& layout);
    BaseEnds AddBase();
    void FinishBase(const BaseEnds& ends);
    void AddInterior(CastleGrid::Cell cell);
    void EquipWheel() const;
    void OrderSpawnPoints();
    // Whose room is gone, or taken by another, gets a free one.
    void HouseUnits();
    void SpawnUnits();
    bool SpawnUnitAt(const Ref<SceneObject>& spawnPoint);
    void FinishBuild();
    void BuildUpgradeDatas();
    Vec2 PositionOf(CastleGrid::Cell cell) const { return {GridToLocalX(float(cell.column)), float(cell.row)}; }

    Ref<CastleManager> castleManager;
    float gridCenterX = 0;
    Vec2 newestCell{-100, -100};  // grows for a moment, also when the castle is built anew meanwhile
    double newestSince = 0;
};
