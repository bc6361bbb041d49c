#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/draw/material.h"
#include "engine/motion/sequence.h"
#include "engine/physics/layers.h"
#include "field/battlefield/arena_maps_data.h"

class CastleMovement;
class ParallaxBackgroundController;
struct ArenaBackgroundSO;

// Picks the map of the next match and dresses it for the player's arena; also the ground below the castle in the menu,
// which rolls on to the next arena when the player has reached it.
//
// Every map holds its ground line first, then the earth below it; its last child is where the arena's backdrop stands.
class MapController : public MonoSingleton<MapController> {
public:
    enum Map { Menu, Hills, Tutorial, Water, Curves };
    static constexpr int ChosenPerMatch = -1;

    // Set by the scene.
    std::vector<Ref<SceneObject>> maps;
    std::vector<Ref<SceneObject>> powerUps;  // switched off before every match
    Ref<SceneObject> movingLevel;
    int mapIndex = ChosenPerMatch;
    std::vector<ArenaMapsData> arenaMapProps;  // by arena; later arenas borrow one
    LayerMask layerMask = Layers::Mask({Layers::Ground});
    Ref<SceneObject> leftBound, rightBound;  // of the battlefield
    Ref<SceneObject> propsParent;
    Ref<SceneObject> arenaSwitchMap;  // rolls in when the menu moves to the next arena
    bool isWaterArena = false, isMovingLevel = false, isTowerLevel = false;
    std::shared_ptr<Material> waterMaterial;
    Ref<ParallaxBackgroundController> currentArenaBackground, transitionArenaBackground;
    std::vector<std::shared_ptr<const ArenaBackgroundSO>> arenaBackgrounds;  // by arena
    bool DEBUG_FORCE_SPECIAL_MAP = false;
    int testArenaIndex = 0;
    bool wheelMoving = false;
    Ref<CastleMovement> castleMovement;  // of the castle in the menu
    float switchArenaScrollSpeedMultiplier = 1;

    // Whether the next match has a special map, and how it is called.
    static inline Event<bool, const std::string&> onModeChosen;
    // The castle in the menu begins or ends to roll on.
    static Event<bool> onCastleStartStopFakeMoveToNewArena;

    void InitMap();
    void SetSpecialMapData();
    void SetProps(int arenaIndex);
    bool TryGetTerrainYAtX(float x, float& y) const;

    void SetMainMenuMapForArena(int arenaIndex);
    void SwitchArena(int from, int to);
    void StopMovingWheel();
    void BakeTransitionOffsetIntoReference(Ref<ParallaxBackgroundController> bg, float transitionOffsetX);
    void TestMapChange() { SetMainMenuMapForArena(testArenaIndex); }
    void TestSwitchArena() { SwitchArena(0, 2); }

    // Of all pictures below an object.
    static void SetChildrenAlpha(Ref<SceneObject> parent, float a, bool includeParent);
    static Sequence FadeChildrenAlpha(Ref<SceneObject> parent, float toAlpha, float duration, bool includeParent);
    // Lets a power-up be passed for a second.
    Routine DisableColldiersAtStart(Ref<SceneObject> powerup);

    Ref<SceneObject> ActiveMap() const;

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    // Both give the factor by which the hills are high.
    float ChooseMap();
    float ChooseSpecialLevel();
    bool RollsForSpecialLevel();
    bool IsCurveGroundDrawn() const;
    int ChooseDressing(int arenaIndex);
    void ShowBackground(int dressing, bool isBattle, float baseY);
    void ShowBackdrop(int dressing, Vec3 place);
    void StandOnGround(const SceneObject& backdrop) const;
    void ScatterProps(int dressing);
    void PlaceProp(const ArenaMapsData& dressing, float x);
    void FadeBackgrounds(int to, float distance);
    void FadeBackdrops(int from, int to, float distance);
    bool HasBackground(int arena) const;
    static void Dress(Ref<SceneObject> map, const ArenaMapsData& dressing);

    Vec3 menuMapHome;
};
