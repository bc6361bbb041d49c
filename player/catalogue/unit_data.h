#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/sound_players/sound_controller_units.h"
#include "player/catalogue/rarity_design.h"

struct ProjectileData;
class SceneObject;
struct Sprite;

// Zones of a castle. Combine them with |.
enum class UnitPlacementPosition {
    None = 0,
    BottomLeft = 1,
    TopLeft = 2,
    BottomCenter = 4,
    TopCenter = 8,
    BottomRight = 16,
    TopRight = 32,
    MiddleLeft = 64,
    MiddleCenter = 128,
    MiddleRight = 256
};
constexpr UnitPlacementPosition LastNamed(UnitPlacementPosition) { return UnitPlacementPosition::MiddleRight; }
constexpr UnitPlacementPosition operator|(UnitPlacementPosition a, UnitPlacementPosition b) {
    return UnitPlacementPosition(int(a) | int(b));
}
constexpr bool Has(UnitPlacementPosition zones, UnitPlacementPosition zone) { return (int(zones) & int(zone)) != 0; }

// Where a unit likes the enemy castle to be, seen from its own height.
enum class HeightShootingPreference { NoPreference, PreferAbove, PreferBelow, PreferAligned, RequireAligned };
constexpr HeightShootingPreference LastNamed(HeightShootingPreference) {
    return HeightShootingPreference::RequireAligned;
}

enum class CastleShotType { NoPreference, BottomPart, TopPart, DeepInside, FrontCenter };
constexpr CastleShotType LastNamed(CastleShotType) { return CastleShotType::FrontCenter; }

struct CastleShotPreferenceEntry {
    CastleShotType shotType = CastleShotType::NoPreference;
    int selectionWeight = 1;

    static void Fields(auto& field) {
        field("shotType", &CastleShotPreferenceEntry::shotType);
        field("selectionWeight", &CastleShotPreferenceEntry::selectionWeight);
    }
};

// One kind of unit: what it is called, how much it bears, what it fires, and what bots think of it. The records stand
// in content/config/units.json; everybody shares them through UnitsHolder.
struct UnitData : Referable {
    std::string cardID;                             // of the unit and of its card
    std::string unitName, unitDescription;          // in English, for reports and developers
    std::string unitName_LOC, unitDescription_LOC;  // keys of the translations
    std::string figure;                             // what its pictures are called

    std::shared_ptr<const Sprite> unitIcon, questIcon, wholeBodyWhiteOutline;
    Ref<SceneObject> unitPrefab;  // made by the scene
    std::shared_ptr<ProjectileData> projectileData;

    // Where it comes from.
    Ref<RarityDesign> rarityDesign;
    int unlockedAtArenaIndex = 0;  // -1: arenas never unlock it
    bool locked = true;
    bool isUnlockedInLoginStreak = false, isUnlockInStarterPack = false, isSoftPremium = false;

    // In battle.
    float health = 0;
    float aimDistanceFactor = 1;  // stretches the dots of the aiming preview
    int startingShotsLeft = 3;
    SoundTypeUnits selectSound{}, hitSound{};
    float hitPitch = 0;

    // For bots.
    int arenaFromWhereBotCanSelectUnit = -1;
    bool botSelectOnlyIfOwned = false;
    int priorityWeight = 0;
    int unitKillingPriorityWeight = 0, castleDestructionPriorityWeight = 0;  // 0: never fires at these
    bool priorityWhenAntiMissileReady = false, priorityWhenShieldActive = false;
    int castleShotPreferenceStrength = 0;  // tenths
    std::vector<CastleShotPreferenceEntry> castleShotPreferences;
    UnitPlacementPosition placementPreference = UnitPlacementPosition::None;
    bool preferPlaceInFront = false;
    HeightShootingPreference heightPreference = HeightShootingPreference::NoPreference;
    float heightAlignmentTolerance = 1.5f;
    int heightPreferenceBoost = 3, heightNonPreferencePenalty = 0;
    bool applyHeightBoostToDestruction = true, applyHeightBoostToKilling = true;
    bool applyHeightPenaltyToDestruction = true, applyHeightPenaltyToKilling = true;

    // In the menu.
    float menuDisplayYOffset = 0, menuDisplayScale = 0.3f;

    // The whole catalogue, in the order that saves rely on. It lives as long as the game.
    static const std::vector<Ref<UnitData>>& All();
};
