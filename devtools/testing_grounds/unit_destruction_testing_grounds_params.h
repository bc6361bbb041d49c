#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/object/scene_object.h"

class Agent;

// What stands on the testing grounds.
struct UnitDestructionTestingGroundsParams {
    int unitLevel = 1;  // as the player reads levels
    // None: the first unit of the catalogue.
    std::optional<std::vector<std::string>> unitIdsToSpawn;

    // The castles, in blocks.
    int castleTier = 1;
    int castleWidthChunks = 6, castleHeightChunks = 6;
    bool matchWidth = true;  // as high as wide

    bool autoUnitYSpacing = true;  // wider castles get wider lanes
    float unitYSpacing = 25;       // from one lane to the next, which lies to its right

    // Within a lane.
    float unitX = -12, unitY = 0, castleX = 0;
    float cameraOffsetX = 0, cameraOffsetY = 0;
    float groundYBelowLane = 6, groundWidth = 200, groundHeight = 1;
};

// One unit, and the castle that it may shoot to pieces.
struct UnitDestructionTestingGroundsLane {
    Ref<SceneObject> laneRoot;
    Ref<Agent> unit;
    Ref<SceneObject> castleRoot;
};
