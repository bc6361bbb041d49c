#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/object/scene_object.h"

struct Sprite;

enum class WheelType { wheel, track, spider, hover };
constexpr WheelType LastNamed(WheelType) { return WheelType::hover; }

// One way for a castle to get about: what it is called, how it drives, and what it costs. The records stand in
// content/config/wheels.json; the first is what everybody begins with.
//
// Levels count from 1 here.
struct WheelData : Referable {
    std::string ID;
    std::string wheelName, wheelDescription;          // in English, for reports and developers
    std::string wheelName_LOC, wheelDescription_LOC;  // keys of the translations
    WheelType wheelType = WheelType::wheel;
    std::shared_ptr<const Sprite> icon;
    Ref<SceneObject> prefab;  // one wheel, the track, one leg or one jet; made by the scene

    float speedFactor = 0, powerFactor = 0, fuelFactor = 0;
    float speedFactorIncrease = 0, powerFactorIncrease = 0, fuelFactorIncrease = 0;  // with every level
    float desiredClearance = 1.9f;  // between the ground and the points that the castle stands on

    int startingPriceCoins = 0, startingPriceWood = 0, startingPriceGems = 0;
    float coinsIncreaseFactor = 0, woodIncreaseFactor = 0, gemsIncreaseFactor = 0;
    int unlocksAtForgeLevel = 0;

    float GetSpeedFactorAtLevel(int level) const { return speedFactor + speedFactorIncrease * float(level - 1); }
    float GetPowerFactorAtLevel(int level) const { return powerFactor + powerFactorIncrease * float(level - 1); }
    float GetFuelFactor(int level) const { return fuelFactor + fuelFactorIncrease * float(level - 1); }

    struct Prices {
        int coins, wood, gems;
        friend bool operator==(const Prices&, const Prices&) = default;
    };
    Prices GetPricesForLevel(int level) const;

    // The whole catalogue; it lives as long as the game.
    static const std::vector<std::shared_ptr<WheelData>>& All();
};
