#pragma once
#include <vector>

#include "castle/timed_part_data.h"
#include "core/mono_singleton.h"

// Works on the castle that take their time. Each is done by an engineer; while it lasts, its cell is in scaffolding.
class TimedCastleBuildingController : public MonoSingleton<TimedCastleBuildingController> {
public:
    using Jobs = std::vector<TimedPartData>;

    bool abActive = false;  // else everything is built at once
    Jobs partsBuilding, partsUpgrading;

    bool CheckIfBuildingAtThatPosition(Vec2 position) const { return FindAt(partsBuilding, position); }
    bool CheckIfUpgradingAtThatPosition(Vec2 position) const { return FindAt(partsUpgrading, position); }
    bool IsBuildingAtThatPosition(Vec2 position) const;

    // Jobs on new blocks, above the ground row and in it.
    int GetHowManyRegularBuilding() const;
    int GetHowManySideBuilding() const;

    bool IsEngineerInUse(int engineerIndex) const { return FindOf(engineerIndex); }

protected:
    void OnInitialized() override;

private:
    static const TimedPartData* FindAt(const Jobs& jobs, Vec2 position);
    const TimedPartData* FindOf(int engineerIndex) const;
};
