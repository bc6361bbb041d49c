#include "home/progression/cards/unit_showroom.h"

#include "field/combat/units/agent.h"
#include "field/combat/units/unit_animation_manager.h"

Task<> UnitShowroom::EnableAgentByUnitData(Ref<UnitData> unitData) {
    bool isThere = false;
    for (auto& figure : unitsForRawImage) {
        figure->Object()->SetActive(figure->unitData == unitData);
        isThere |= figure->unitData == unitData;
    }
    if (isThere) co_return;
    auto figure = Instantiate(unitData->unitPrefab, Object());
    float scale = unitData->menuDisplayScale;
    figure->transform.SetLocalPosition({0, unitData->menuDisplayYOffset, 0});
    figure->transform.SetLocalScale({scale, scale, scale});
    auto agent = figure->Get<Agent>();
    agent->MenuInit(unitData);
    unitsForRawImage.push_back(agent);
}

void UnitShowroom::SetAgentAnimationByUnitData(Ref<UnitData> unitData, bool isTraining) {
    for (auto& figure : unitsForRawImage) {
        if (figure->unitData != unitData) continue;
        if (isTraining)
            figure->unitAnimationManager->StartTraining();
        else
            figure->unitAnimationManager->StopTraining();
    }
}
