#pragma once
#include <vector>

#include "core/known_things.h"
#include "engine/data/curve_record.h"
#include "player/purse/currency_type.h"

enum class ScalingCurveType { Linear, Exponential, EaseIn, EaseOut, Custom };
constexpr ScalingCurveType LastNamed(ScalingCurveType) { return ScalingCurveType::Custom; }

// How the free rewards in one currency grow from arena to arena.
struct CurrencyScalingEntry {
    CurrencyType currencyType = CurrencyType::Coin;
    int noScalingArenaCount = 3;    // the first arenas pay as designed
    float lastArenaMultiplier = 3;  // the last one pays so many times as much
    ScalingCurveType curveType = ScalingCurveType::Linear;
    Curve customCurve = Curve::Linear(0, 0, 1, 1);
    int roundToNearest = 5;

    float GetMultiplier(int arenaIndex, int lastArenaIndex) const;
    float EvaluateCurve(float t) const;

    static void Fields(auto& field) {
        using E = CurrencyScalingEntry;
        field("currencyType", &E::currencyType)("noScalingArenaCount", &E::noScalingArenaCount);
        field("lastArenaMultiplier", &E::lastArenaMultiplier)("curveType", &E::curveType);
        field("customCurve", &E::customCurve)("roundToNearest", &E::roundToNearest);
    }
};

// The table for all currencies: Assets<EconomyScalingConfigSO>::Load("config/economy_scaling").
struct EconomyScalingConfigSO {
    int lastArenaIndex = 24;
    std::vector<CurrencyScalingEntry> currencyScaling{
        {.currencyType = CurrencyType::Coin, .lastArenaMultiplier = 4},
        {.currencyType = CurrencyType::Wood, .lastArenaMultiplier = 5, .curveType = ScalingCurveType::EaseOut},
        {.currencyType = CurrencyType::Gems, .lastArenaMultiplier = 2},
        {.currencyType = CurrencyType::WildCard, .lastArenaMultiplier = 2}};

    // None when the table has no row for it.
    const CurrencyScalingEntry* GetEntry(CurrencyType type) const;
    float GetMultiplier(CurrencyType type, int arenaIndex) const;

    static void Fields(auto& field) {
        field("lastArenaIndex", &EconomyScalingConfigSO::lastArenaIndex, Known::Arena);
        field("currencyScaling", &EconomyScalingConfigSO::currencyScaling);
    }
};
