#pragma once
#include <vector>

#include "core/mono_singleton.h"
#include "home/workshop/works/timed_part_data.h"

class CastleMaker;

// How long the works take: Assets<CastleWorks>::Load("config/castle_works").
struct CastleWorks {
    std::vector<float> building;   // seconds for each further block beyond the first four
    std::vector<float> upgrading;  // seconds for each level beyond the first

    static void Fields(auto& field) { field("building", &CastleWorks::building)("upgrading", &CastleWorks::upgrading); }
};

// Works on the castle that take their time. Each is done by an engineer; while it lasts, its cell is in scaffolding.
// What is finished becomes part of the castle as soon as the player looks at it, one piece after another.
class TimedCastleBuildingController : public MonoSingleton<TimedCastleBuildingController> {
public:
    using Jobs = std::vector<TimedPartData>;

    bool abActive = false;  // else everything is built at once
    Jobs partsBuilding, partsUpgrading;
    std::vector<float> buildingSecondsPerIndex, upgradingSecondsPerIndex;  // config/castle_works, unless set before
    Event<> OnProgressMade;

    // Begin. The player has paid already.
    void SetBuildingProgress(Vec2 position, int index);
    void SetUpgradingProgress(Vec2 position, int index);
    float GetBuildingSecondsToAdd(int index) const;
    float GetUpgradingSecondsToAdd(int index) const;
    // What is left of a duration when this engineer does the work; below 0 nobody does.
    static float SecondsWith(int engineer, float seconds);
    // Once in a lifetime: the player shall learn to look at a working engineer.
    bool CheckIfNeedToShowInfoClick() const;

    bool CheckIfBuildingAtThatPosition(Vec2 position) const { return GetBuildingPartData(position); }
    bool CheckIfUpgradingAtThatPosition(Vec2 position) const { return GetUpgradingPartData(position); }
    bool IsBuildingAtThatPosition(Vec2 position) const;
    const TimedPartData* GetBuildingPartData(Vec2 position) const { return FindAt(partsBuilding, position); }
    const TimedPartData* GetUpgradingPartData(Vec2 position) const { return FindAt(partsUpgrading, position); }
    bool HasBuildingUsedRewardedVideo(Vec2 position) const;
    bool HasUpgradingUsedRewardedVideo(Vec2 position) const;

    void FullyCompleteBuild(Vec2 position);
    void FullyCompleteUpgrade(Vec2 position);
    void ReduceBuildingTimer(Vec2 position, float seconds);
    void ReduceUpgradingTimer(Vec2 position, float seconds);
    void SetBuildingUsedRewardedVideo(Vec2 position, bool used);
    void SetUpgradingUsedRewardedVideo(Vec2 position, bool used);
    // Done: the block or its level becomes part of the castle.
    void BuildAndRemove(int index);
    void UpgradeAndRemove(int index);
    void SaveProgress();

    // Jobs on new blocks, above the ground row and in it.
    int GetHowManyRegularBuilding() const;
    int GetHowManySideBuilding() const;

    bool IsEngineerInUse(int engineerIndex) const { return FindOf(engineerIndex); }
    Vec2 GetEngineerBuildPosition(int engineerIndex) const;
    int GetEngineerBuildingTypeIndex(int engineerIndex) const;  // 0 a new block, 1 a better one, -1 nothing
    DateTime GetEngineersEndTime(int engineerIndex) const;
    // Someone who learns something while at work saves a quarter of the time that is left.
    void EngineerLeveledUp(int engineerIndex);

    void OpenInfoForInProgress(int typeIndex, Vec2 position, int engineerIndex) const;
    int GetGemsToInstantlyUnlock(DateTime endTime) const;

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    void PutUpScaffolding(CastleMaker& castle);
    static const TimedPartData* FindAt(const Jobs& jobs, Vec2 position);
    const TimedPartData* FindOf(int engineerIndex) const;
    template <class Change>
    void ChangeAt(Jobs& jobs, Vec2 position, Change change);
    void Begin(Jobs& jobs, Vec2 position, int index, float seconds);
    bool IsScreenFree() const;
    void CompleteOne();

    float canShowFactor = 0.5f;  // seconds until the next piece may be finished
};
