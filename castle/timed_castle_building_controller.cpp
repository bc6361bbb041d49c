/*
 * Answers questions about the castle parts that take time: what is in work at a place, how many
 * parts are being built, and which job an engineer has. New parts and upgrades are two separate
 * lists, loaded at the start only if timed building is switched on and there is a save to read.
 */
#include "castle/timed_castle_building_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"

void TimedCastleBuildingController::OnInitialized() {
    abActive = Ravelok::CastleBuilding::GetConfig()->isTimedBuilding;
    auto save = SaveController::Instance();
    if (!abActive || !save) return;
    partsBuilding = save->Load<Jobs>("TimedPartsBuilding", false);
    partsUpgrading = save->Load<Jobs>("TimedPartsUpgrading", false);
}

bool TimedCastleBuildingController::IsBuildingAtThatPosition(Vec2 position) const {
    return CheckIfBuildingAtThatPosition(position) || CheckIfUpgradingAtThatPosition(position);
}

int TimedCastleBuildingController::GetHowManyRegularBuilding() const {
    return int(partsBuilding.size()) - GetHowManySideBuilding();
}

int TimedCastleBuildingController::GetHowManySideBuilding() const {
    // Side parts are those of the ground row. With whole-numbered rows, y = 0 is below the limit
    // and y = 1 above it.
    return int(std::count_if(partsBuilding.begin(), partsBuilding.end(),
                             [](const TimedPartData& job) { return job.buildPosition.y < 0.5f; }));
}

// Compares squared lengths, so the limit of 1e-10 means a distance of 0.00001. That forgives
// rounding in the floats but never takes a neighbouring cell for this one. The pointer holds until
// the list changes.
const TimedPartData* TimedCastleBuildingController::FindAt(const Jobs& jobs, Vec2 position) {
    const auto found = std::find_if(jobs.begin(), jobs.end(), [&](const TimedPartData& job) {
        return (job.buildPosition - position).LengthSquared() < 1e-10f;
    });
    return found == jobs.end() ? nullptr : &*found;
}

// New parts are searched before upgrades, so an engineer who had a job in both lists would be
// found with the new part.
const TimedPartData* TimedCastleBuildingController::FindOf(int engineerIndex) const {
    for (const Jobs* jobs : {&partsBuilding, &partsUpgrading})
        for (const TimedPartData& job : *jobs)
            if (job.engineerIndex == engineerIndex) return &job;
    return nullptr;
}
