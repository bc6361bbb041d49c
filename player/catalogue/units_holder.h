#pragma once
#include <string_view>
#include <vector>

#include "core/mono_singleton.h"
#include "player/catalogue/unit_data.h"

// All units there are, in the order in which saves know them.
class UnitsHolder : public MonoSingleton<UnitsHolder> {
public:
    std::vector<Ref<UnitData>> units = UnitData::All();

    // What each level of a card adds, as a share of the numbers at level 0. Walls grow stronger as well, so shots must
    // gain more than soldiers do, or late battles would never be decided.
    float damageIncreasePerLevel = 0.15f, healthIncreasePerLevel = 0.1f, attackSpeedIncreasePerLevel = 0;

    // Set by the scene.
    Ref<SceneObject> confusionParticles;  // circle over the head of a confused unit
    Ref<SceneObject> shotsLeftPanel;      // the badge of a unit whose shots are counted

    Ref<UnitData> GetUnitDataById(std::string_view id) const;
    int GetUnitIndexById(std::string_view id) const;
    Ref<UnitData> GetUnitDataByIndex(int index) const;
    // Whether the second card is the less rare one.
    bool CompareRarities(std::string_view mainCardId, std::string_view compareeCardId) const;
    // How far the blast of a projectile reaches at a card level.
    static float GetExplosionDistanceByLevel(float startingValue, int level);

protected:
    void OnInitialized() override {}
};
