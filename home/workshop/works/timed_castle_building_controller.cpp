#include "home/workshop/works/timed_castle_building_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/data/assets.h"
#include "engine/math/numbers.h"
#include "field/castle/castle_maker.h"
#include "home/progression/timed_work.h"
#include "home/shell/agenda.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"
#include "player/lessons/tutorial_controller.h"
#include "sdk/network_date_time.h"
#include "ui/panel_controller.h"

using Mistvale::NetworkDateTime;

namespace {

constexpr float secondsOfFirstJob = 3;
constexpr float secondsAfterABlock = 0.25f, secondsBetweenPieces = 0.5f;

bool LoadFlag(const char* key, bool absent) {
    auto save = SaveController::Instance();
    return save ? save->Load<bool>(key, false, absent) : absent;
}
void SaveFlag(const char* key, bool value) {
    if (auto save = SaveController::Instance()) save->Save(key, false, value);
}

float At(const std::vector<float>& seconds, int index) {
    return seconds.empty() ? 0 : seconds[size_t(std::clamp(index, 0, int(seconds.size()) - 1))];
}

TimedCastleBuildingController::Jobs LoadJobs(const char* key, const std::vector<float>& seconds) {
    auto jobs = TimedWork::Load(key, &TimedPartData::endBuildingTime, seconds);
    std::erase_if(
        jobs, [](const TimedPartData& job) { return !CastleGrid::IsInside(CastleGrid::Cell::At(job.buildPosition)); });
    return jobs;
}

template <class T>
bool IsOpen() {
    return PanelController::IsOpen<T>();
}

// Whoever reads there that nobody is free waits for works to end.
bool IsOrdering() {
    return IsOpen<BuildingPartInfoPanel>() && PanelController::Find<BuildingPartInfoPanel>()->HasEngineer();
}

struct GemBand {
    float seconds;
    int gems;
};

}  // namespace

void TimedCastleBuildingController::OnInitialized() {
    if (const auto works = Assets<CastleWorks>::Load("config/castle_works")) {
        if (buildingSecondsPerIndex.empty()) buildingSecondsPerIndex = works->building;
        if (upgradingSecondsPerIndex.empty()) upgradingSecondsPerIndex = works->upgrading;
    }
    CastleMaker::onShowWorks.Add(this, &TimedCastleBuildingController::PutUpScaffolding);
    abActive = Ravelok::CastleBuilding::GetConfig()->isTimedBuilding;
    if (!abActive || !SaveController::Instance()) return;
    partsBuilding = LoadJobs("TimedPartsBuilding", buildingSecondsPerIndex);
    partsUpgrading = LoadJobs("TimedPartsUpgrading", upgradingSecondsPerIndex);
}

void TimedCastleBuildingController::PutUpScaffolding(CastleMaker& castle) {
    if (!abActive) return;
    for (const Jobs* jobs : {&partsBuilding, &partsUpgrading})
        for (const TimedPartData& job : *jobs) castle.AddScaffolding(job.buildPosition);
}

// A job begins.

float TimedCastleBuildingController::GetBuildingSecondsToAdd(int index) const {
    return LoadFlag("FirstTimedBuilding", false) ? secondsOfFirstJob : At(buildingSecondsPerIndex, index);
}
float TimedCastleBuildingController::GetUpgradingSecondsToAdd(int index) const {
    return LoadFlag("FirstTimedUpgrading", false) ? secondsOfFirstJob : At(upgradingSecondsPerIndex, index);
}

float TimedCastleBuildingController::SecondsWith(int engineer, float seconds) {
    auto engineers = EngineersController::Instance();
    if (engineer < 0 || !engineers) return seconds;
    return TimedWork::SecondsAt(engineers->GetBuildSpeed(engineers->GetEngineerData(engineer).level), seconds);
}

void TimedCastleBuildingController::SetBuildingProgress(Vec2 position, int index) {
    if (CheckIfBuildingAtThatPosition(position)) return;
    const float seconds = GetBuildingSecondsToAdd(index + int(partsBuilding.size()));
    if (LoadFlag("FirstTimedBuilding", false)) SaveFlag("FirstTimedBuilding", false);
    Begin(partsBuilding, position, index, seconds);
}

void TimedCastleBuildingController::SetUpgradingProgress(Vec2 position, int index) {
    if (CheckIfUpgradingAtThatPosition(position)) return;
    const float seconds = GetUpgradingSecondsToAdd(index);
    if (LoadFlag("FirstTimedUpgrading", false)) SaveFlag("FirstTimedUpgrading", false);
    Begin(partsUpgrading, position, index, seconds);
}

void TimedCastleBuildingController::Begin(Jobs& jobs, Vec2 position, int index, float seconds) {
    auto engineers = EngineersController::Instance();
    const int engineer = engineers ? engineers->GetAvaiableEngineer() : -1;
    const auto end = NetworkDateTime::Now() + TimeSpan::FromSeconds(SecondsWith(engineer, seconds));
    jobs.push_back({position, end, index, engineer});
    SaveProgress();
}

bool TimedCastleBuildingController::CheckIfNeedToShowInfoClick() const {
    const bool isNeeded = LoadFlag("CanShowInfoClickTutorial", true);
    if (isNeeded) SaveFlag("CanShowInfoClickTutorial", false);
    return isNeeded;
}

// Looking one up.

const TimedPartData* TimedCastleBuildingController::FindAt(const Jobs& jobs, Vec2 position) {
    const auto found = std::find_if(jobs.begin(), jobs.end(), [&](const TimedPartData& job) {
        return (job.buildPosition - position).LengthSquared() < 1e-10f;
    });
    return found == jobs.end() ? nullptr : &*found;
}

const TimedPartData* TimedCastleBuildingController::FindOf(int engineerIndex) const {
    for (const Jobs* jobs : {&partsBuilding, &partsUpgrading})
        for (const TimedPartData& job : *jobs)
            if (job.engineerIndex == engineerIndex) return &job;
    return nullptr;
}

bool TimedCastleBuildingController::IsBuildingAtThatPosition(Vec2 position) const {
    return CheckIfBuildingAtThatPosition(position) || CheckIfUpgradingAtThatPosition(position);
}

bool TimedCastleBuildingController::HasBuildingUsedRewardedVideo(Vec2 position) const {
    const auto job = GetBuildingPartData(position);
    return job && job->usedRewardedVideo;
}
bool TimedCastleBuildingController::HasUpgradingUsedRewardedVideo(Vec2 position) const {
    const auto job = GetUpgradingPartData(position);
    return job && job->usedRewardedVideo;
}

int TimedCastleBuildingController::GetHowManyRegularBuilding() const {
    return int(partsBuilding.size()) - GetHowManySideBuilding();
}

int TimedCastleBuildingController::GetHowManySideBuilding() const {
    return int(std::count_if(partsBuilding.begin(), partsBuilding.end(),
                             [](const TimedPartData& job) { return job.buildPosition.y < 0.5f; }));
}

Vec2 TimedCastleBuildingController::GetEngineerBuildPosition(int engineerIndex) const {
    const auto job = FindOf(engineerIndex);
    return job ? job->buildPosition : Vec2{};
}

int TimedCastleBuildingController::GetEngineerBuildingTypeIndex(int engineerIndex) const {
    if (std::ranges::count(partsBuilding, engineerIndex, &TimedPartData::engineerIndex)) return 0;
    return FindOf(engineerIndex) ? 1 : -1;
}

DateTime TimedCastleBuildingController::GetEngineersEndTime(int engineerIndex) const {
    const auto job = FindOf(engineerIndex);
    return job ? DateTime(job->endBuildingTime) : NetworkDateTime::Now();
}

// Changing one.

template <class Change>
void TimedCastleBuildingController::ChangeAt(Jobs& jobs, Vec2 position, Change change) {
    if (const auto job = FindAt(jobs, position)) change(jobs[size_t(job - jobs.data())]);
    SaveProgress();
}

void TimedCastleBuildingController::FullyCompleteBuild(Vec2 position) {
    ChangeAt(partsBuilding, position, [](auto& job) { job.endBuildingTime = NetworkDateTime::Now(); });
}
void TimedCastleBuildingController::FullyCompleteUpgrade(Vec2 position) {
    ChangeAt(partsUpgrading, position, [](auto& job) { job.endBuildingTime = NetworkDateTime::Now(); });
}
void TimedCastleBuildingController::ReduceBuildingTimer(Vec2 position, float seconds) {
    ChangeAt(partsBuilding, position,
             [&](auto& job) { job.endBuildingTime = job.endBuildingTime - TimeSpan::FromSeconds(seconds); });
}
void TimedCastleBuildingController::ReduceUpgradingTimer(Vec2 position, float seconds) {
    ChangeAt(partsUpgrading, position,
             [&](auto& job) { job.endBuildingTime = job.endBuildingTime - TimeSpan::FromSeconds(seconds); });
}
void TimedCastleBuildingController::SetBuildingUsedRewardedVideo(Vec2 position, bool used) {
    ChangeAt(partsBuilding, position, [&](auto& job) { job.usedRewardedVideo = used; });
}
void TimedCastleBuildingController::SetUpgradingUsedRewardedVideo(Vec2 position, bool used) {
    ChangeAt(partsUpgrading, position, [&](auto& job) { job.usedRewardedVideo = used; });
}

void TimedCastleBuildingController::EngineerLeveledUp(int engineerIndex) {
    const DateTime now = NetworkDateTime::Now();
    for (Jobs* jobs : {&partsBuilding, &partsUpgrading})
        for (TimedPartData& job : *jobs)
            if (job.engineerIndex == engineerIndex) TimedWork::Hasten(job.endBuildingTime, now);
    SaveProgress();
    if (auto card = PanelController::Find<TimedBuildingInProgressPanel>()) card->RefreshEndTime();
}

void TimedCastleBuildingController::SaveProgress() {
    if (auto save = SaveController::Instance()) {
        save->Save("TimedPartsBuilding", false, partsBuilding);
        save->Save("TimedPartsUpgrading", false, partsUpgrading);
    }
    if (auto engineers = EngineersController::Instance()) engineers->SpawnEngineers();
    auto editor = CastleBuildingController::Instance();
    if (editor && editor->castleMaker) editor->castleMaker->Build(true, true);
    OnProgressMade();
}

// A job ends.

void TimedCastleBuildingController::OnFrame() {
    if (!abActive || (partsBuilding.empty() && partsUpgrading.empty())) return;
    if (!IsScreenFree())
        canShowFactor = secondsAfterABlock;
    else if (canShowFactor > 0)
        canShowFactor -= Time::Delta();
    else
        CompleteOne();
}

bool TimedCastleBuildingController::IsScreenFree() const {
    // Who looks at the rooms would see the walls grow back.
    if (auto editor = CastleBuildingController::Instance(); editor && editor->isInterior) return false;
    if (IsOpen<CastlePanel>())
        return !IsOpen<TimedBuildingInProgressPanel>() && !IsOrdering() && !PopUpController::Instance()->IsPopUpOpen();
    auto agenda = Agenda::Instance();
    return agenda && agenda->IsMenuAtRest();
}

// New blocks first. Who looks at the other tab is led to that of the works before they end, but not away from a card.
void TimedCastleBuildingController::CompleteOne() {
    const DateTime now = NetworkDateTime::Now();
    const auto finished = [&](const Jobs& jobs) {
        const auto found = std::find_if(jobs.begin(), jobs.end(),
                                        [&](const TimedPartData& job) { return job.endBuildingTime <= now; });
        return found == jobs.end() ? -1 : int(found - jobs.begin());
    };
    const auto editor = CastleBuildingController::Instance();
    const bool isWatched = IsOpen<CastlePanel>() && !IsOpen<BuildingPartInfoPanel>();
    canShowFactor = secondsBetweenPieces;
    if (const int built = finished(partsBuilding); built >= 0) {
        if (!isWatched || editor->isBuilder) return BuildAndRemove(built);
        editor->OpenCastleBuilder(false, false);
        // A lesson about the tab that was left would darken the screen.
        TutorialController::Instance()->StopExposingCustomObject();
    } else if (const int upgraded = finished(partsUpgrading); upgraded >= 0) {
        isWatched && editor->isBuilder ? editor->OpenCastleUpgradingScreen() : UpgradeAndRemove(upgraded);
    }
}

namespace {

// At the engineer who was working. Any other lesson goes on.
void StopPointing() {
    auto panel = CastlePanel::Instance();
    if (!panel || !std::exchange(panel->showingTutorial, false)) return;
    if (auto tutorial = TutorialController::Instance()) tutorial->StopExposingCustomObject();
}

}  // namespace

void TimedCastleBuildingController::BuildAndRemove(int index) {
    StopPointing();
    const Vec2 position = partsBuilding.at(size_t(index)).buildPosition;
    partsBuilding.erase(partsBuilding.begin() + index);
    if (auto editor = CastleBuildingController::Instance()) editor->AddPartAtIndex(position, true, true);
    SaveProgress();
}

void TimedCastleBuildingController::UpgradeAndRemove(int index) {
    StopPointing();
    const Vec2 position = partsUpgrading.at(size_t(index)).buildPosition;
    partsUpgrading.erase(partsUpgrading.begin() + index);
    if (auto editor = CastleBuildingController::Instance()) editor->UpgradeElement(position, false, true, 0, true);
    SaveProgress();
}

// Having it sooner.

void TimedCastleBuildingController::OpenInfoForInProgress(int typeIndex, Vec2 position, int engineerIndex) const {
    auto panels = PanelController::Instance();
    auto card = PanelController::Find<TimedBuildingInProgressPanel>();
    if (!card) return;
    panels->OpenSinglePanel(card);
    card->SetData(typeIndex, position, engineerIndex);
}

int TimedCastleBuildingController::GetGemsToInstantlyUnlock(DateTime endTime) const {
    static constexpr GemBand cheap[] = {{60, 5}, {180, 10}, {300, 15}, {900, 20}, {1800, 25}, {3600, 40}};
    static constexpr GemBand dear[] = {{30, 10}, {60, 20}, {300, 50}, {900, 100}, {1800, 180}, {3600, 300}};
    const TimeSpan left = endTime - NetworkDateTime::Now();
    const auto seconds = float(left.TotalSeconds()), hours = float(left.TotalHours());
    const bool isCheap = Ravelok::EconomySettings::GetConfig()->useNewInstantUpgradeGemPricing;
    for (const GemBand& band : isCheap ? cheap : dear)
        if (seconds <= band.seconds) return band.gems;
    const auto hoursBeyond = [&](float first) { return std::max(RoundToInt(hours - first), 0); };
    if (!isCheap) return TimedWork::RoundUpTo5(400 + 100 * hoursBeyond(1));
    if (seconds <= 86400) return TimedWork::RoundUpTo5(40 + 18 * hoursBeyond(1));
    return TimedWork::RoundUpTo5(400 + 10 * hoursBeyond(25));
}
