#pragma once
#include <string>

#include "field/battlefield/map_controller.h"

// Lets the next battle take place on a ground that is drawn seldom, or only where a switch allows it: "Curves",
// "Islands", "Movers" or "Tower".
inline void ChooseGround(const std::string& kind) {
    auto maps = MapController::Instance();
    if (kind == "Curves") {
        for (auto& dressing : maps->arenaMapProps) dressing.curveGroundChance = 1;
        return;
    }
    maps->mapIndex = kind == "Islands" ? MapController::Water : MapController::Hills;
    maps->isWaterArena = kind == "Islands";
    maps->isMovingLevel = kind == "Movers";
    maps->isTowerLevel = kind == "Tower";
}
