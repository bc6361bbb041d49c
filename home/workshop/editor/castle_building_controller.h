#pragma once
#include <array>
#include <memory>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/math/quaternion.h"
#include "engine/motion/tween.h"
#include "engine/physics/layers.h"

class Agent;
class Button;
class CastleMaker;
class CastleMovement;
class Label;
class LineRenderer;
class SpawnPoint;
class UiRect;
struct WheelData;

// The castle as the player builds it in the menu. Tags in the world offer new blocks or better ones; inside, units are
// carried from room to room. Before every match it gets both castles ready.
class CastleBuildingController : public MonoSingleton<CastleBuildingController> {
public:
    // Set by the scene.
    Ref<SceneObject> indicatorParent, addBlockIndicator, upgradeBlockIndicator;  // the tags, and where they go
    LayerMask addCastlePartLayer = Layers::Mask({Layers::TapMarker});
    LayerMask unitsLayer = Layers::Mask({Layers::Player});
    Ref<CastleMaker> castleMaker, enemyCastleMaker;
    std::vector<Ref<SceneObject>> resourcesPopUps;
    float paddingPixels = 0, paddingPercent = 0;                            // around the castle and its tags
    std::array<Ref<Button>, 2> builderUpgradeGO, builderUpgradeGODisabled;  // the tabs: chosen, and not
    Ref<SceneObject> alert, buildingAlert, upgradeAlert;                    // something can be bought
    Ref<Label> numberOfUpgradeAvailableMenuField;
    std::array<Ref<SceneObject>, 2> insideOutsideBtns;  // the way out, and the way in
    std::vector<std::shared_ptr<WheelData>> wheels;     // what an enemy may drive; the first is the usual one
    Ref<CastleMovement> enemyMovement;
    Ref<SceneObject> tutorialHolder, tutorialPointer, tutorialDim;  // how units are moved
    Ref<LineRenderer> tutorialLine;
    float timeToMove = 1;

    std::vector<Ref<SceneObject>> castleAdditionIndicators;  // the tags on show
    bool isBuilder = true, isInterior = false;
    bool isMoveTutorial = false;  // the player learns to move units: nothing else may be opened

    // Builds both battle castles, bakes them and reports them to the battle. Takes several frames.
    void FullyBuildCastles();

    // New blocks, better blocks, or a look inside.
    void OpenCastleBuilder();  // by its tab
    void OpenCastleBuilder(bool interior, bool showTutorial);
    void OpenCastleUpgradingScreen();
    void HideCastleBuilder();
    void TriggerInterior();
    void ShowCastleAdditions(bool showTutorial);
    void ShowUpgradeAdditions();
    void ShowTags();
    void ShowUpgradeAfter();
    void RemoveCastleIndicators();
    void ShowBuilderButtons() const;
    void DisableTutorialPointers() const;
    // A tag or an engineer may be under the finger.
    void TapCastle(Vec2 pixel) const;
    // False where there is no tag.
    bool TapTagAt(Vec2 cell) const;
    static Vec2 CellOf(const SceneObject& tag);
    // Every build shows all walls; who looks inside goes on doing so.
    void OnCastleBuilt();

    // Whoever calls these has taken the price. Works that take their time come back here once they are finished.
    void AddPartAtIndex(Vec2 point, bool instant, bool finishedTimed);
    void UpgradeElement(Vec2 point, bool isRandomPoint, bool instant, int tempIndex, bool finishedTimed);
    void RandomPointUpgrade() { UpgradeElement({}, true, false, 0, false); }
    // The level a block had when the player last paid for a better one; -1 after a free upgrade.
    void UpdateLastUpgradedCastleLevel(int level);

    void MoveCameraToCastleBuilding() const;
    void MoveCameraToCastleUpgrading() const { MoveCameraToCastleBuilding(); }
    // Beside the card that is about it. The next tags stay in sight.
    void MoveCameraToCell(Vec2 cell, const Ref<UiRect>& screenArea) const;
    void MoveCameraToUnits() const;
    void MoveCameraToUtilities() const;
    void PositionCameraForMainMenu(bool snapToTarget) const;

    // The unit in the room of this cell, or -1.
    int GetUnitIndexByPosition(Vec2 point) const;
    // A new unit takes a free room by chance, if there is one.
    void AddNewUnit(int unitIndex, bool isSilent);
    void RemoveUnit(int unitIndex);
    void SaveUnitNewPosition(Ref<SpawnPoint> spawnPoint, Ref<Agent> unit);
    void TriggerShowSpawnPoints(bool trigger) const;
    void ShowMoveTutorial();
    void StopTutorial(bool isUpdate);

    // Prices in wood, of the next block and of a level; an upgrade also costs coins.
    static constexpr int coinsPerWood = 3;
    int GetAdditionPrice() const;
    int GetSideAdditionPrice() const;  // in the ground row
    static int GetUpgradeWoodPrice(int index);
    static int PriceLinear(int index, int baseStep, int bumpStep, int bumpInterval);
    static int RoundUpToNearest5(int x) { return (x + 4) / 5 * 5; }
    bool CanBuyNewBuildingChunk() const;
    bool CheckIfCanBuyUpgrade() const;
    int HowManyUpgradable() const;  // with new blocks
    int HowManyBuildable() const;
    void CheckIfCanBuyBuilding();
    bool IsResourcesPopUpOpen() const;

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

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    Routine FullyBuildCastlesIE();
    void EquipEnemyWheel() const;
    static Routine BuildAndBake(Ref<CastleMaker> castle, bool isNew);

    Vec3 InWorld(Vec2 cell) const;
    Ref<SceneObject> AddIndicator(const Ref<SceneObject>& original, Vec2 cell);
    void FadeWalls(float seconds) const;

    void DragUnits();
    void PickUp(Vec2 pointer);
    void Carry(Vec2 pointer);
    void Drop(bool isTap);
    void PutBack();
    void PutDown(const Ref<SceneObject>& place) const;
    Ref<SceneObject> FreePlaceAt(Vec2 point) const;
    Ref<SceneObject> PlaceOf(const Agent& unit) const;

    bool castleUpgradeTutorial = true, moveUnitTutorial = true;
    int lastUpgradedCastleLevel = -1;

    // The unit in the player's hand.
    static constexpr float DragLiftY = 0.75f, DragScaleMultiplier = 1.25f, DragRotateAngle = 2;
    Ref<SceneObject> selectedUnit, selectedSpawnPoint, originalSpawnPoint, selectedUnitVisual;
    Vec2 unitVel;
    float clickTimer = 0;
    int carryingFinger = 0;
    Vec3 selectedUnitVisualStartLocalPos, selectedUnitVisualStartLocalScale;
    Quaternion selectedUnitVisualStartLocalRot;
    Tween dragScaleTween, dragLiftTween, dragRotateTween;

    Tween tutorialMove;
    Vec2 tutorialStartPos;
};
