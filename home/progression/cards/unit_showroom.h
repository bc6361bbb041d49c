#pragma once
#include <vector>

#include "engine/object/task.h"
#include "player/catalogue/unit_data.h"

class Agent;

// Where the figures of the menu stand: one for each unit that was looked at, and only one of them on show.
class UnitShowroom : public Component {
public:
    static inline Ref<UnitShowroom> Instance;

    std::vector<Ref<Agent>> unitsForRawImage;

    // The figure of this unit, and no other.
    Task<> EnableAgentByUnitData(Ref<UnitData> unitData);
    void SetAgentAnimationByUnitData(Ref<UnitData> unitData, bool isTraining);

    void OnWoken() override { Instance = this; }
};
