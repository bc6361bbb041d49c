#pragma once
#include "engine/data/instant.h"
#include "engine/math/vector.h"

// One job on the castle that takes its time: a new block, or one more level for a block.
struct TimedPartData {
    Vec2 buildPosition;  // the cell: column, row
    Instant endBuildingTime;
    int partIndex = 0;
    int engineerIndex = -1;  // none was free
    bool usedRewardedVideo = false;

    static void Fields(auto& field) {
        field("buildPosition", &TimedPartData::buildPosition)("endBuildingTime", &TimedPartData::endBuildingTime);
        field("partIndex", &TimedPartData::partIndex)("engineerIndex", &TimedPartData::engineerIndex);
        field("usedRewardedVideo", &TimedPartData::usedRewardedVideo);
    }
};
