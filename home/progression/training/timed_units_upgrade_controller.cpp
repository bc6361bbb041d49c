#include "home/progression/training/timed_units_upgrade_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/data/assets.h"
#include "engine/math/numbers.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/timed_work.h"
#include "home/progression/training/trainers_controller.h"
#include "home/progression/training/trainers_panel.h"
#include "player/cards/card_controller.h"
#include "sdk/network_date_time.h"
#include "ui/panel_controller.h"

using Mistvale::NetworkDateTime;

namespace {

constexpr const char* jobsKey = "UnitsUpgrading";
constexpr const char* unseenKey = "NotSeenUnitUpgrades";
constexpr const char* firstJobKey = "FirstTimedBuilding";
constexpr float secondsOfFirstJob = 3;

float WithTrainer(int trainer, float seconds) {
    auto trainers = TrainersController::Instance();
    if (trainer < 0 || !trainers) return seconds;
    return TimedWork::SecondsAt(trainers->GetSpeed(trainers->GetTrainerData(trainer).level), seconds);
}

struct GemBand {
    float seconds;
    int cheap, dear;
};
constexpr GemBand gemBands[] = {{30, 1, 10},    {60, 5, 20},    {180, 8, 50},    {300, 10, 50},
                                {600, 13, 100}, {900, 15, 100}, {1800, 20, 180}, {3600, 30, 300}};

}  // namespace

void TimedUnitsUpgradeController::OnInitialized() {
    if (upgradingSecondsPerIndex.empty())
        if (const auto school = Assets<TrainingSchool>::Load("config/trainers"))
            upgradingSecondsPerIndex = school->secondsPerStep;
    auto save = SaveController::Instance();
    unitsUpgrading = TimedWork::Load(jobsKey, &TimedUnitData::endTrainingTime, upgradingSecondsPerIndex);
    unseenUnitUpgrades = save->Load<std::vector<std::string>>(unseenKey, false);
}

void TimedUnitsUpgradeController::OnStarted() { abActive = Ravelok::UnitProgression::GetConfig()->timedUpgrading; }

// A training begins.

float TimedUnitsUpgradeController::GetUpgradingSecondsToAddPerLevel(int index) const {
    if (SaveController::Instance()->Load<bool>(firstJobKey, false, false)) return secondsOfFirstJob;
    const int last = int(upgradingSecondsPerIndex.size()) - 1;
    return last < 0 ? 0 : upgradingSecondsPerIndex[size_t(std::clamp(index, 0, last))];
}

int TimedUnitsUpgradeController::GetUpgradeTimeInSeconds(int trainerIndex, int startLevel, int upgradingLevels) const {
    const float seconds = GetUpgradingSecondsToAddPerLevel((startLevel + upgradingLevels) / upgradingTimeStep);
    return RoundToInt(WithTrainer(trainerIndex, seconds));
}

void TimedUnitsUpgradeController::StartUpgradingProgress(const std::string& unitId, int level) {
    if (CheckIfUpgrading(unitId)) return;
    auto trainers = TrainersController::Instance();
    auto save = SaveController::Instance();
    const int trainer = trainers ? trainers->GetAvaiableTrainer() : -1;
    const float seconds = WithTrainer(trainer, GetUpgradingSecondsToAddPerLevel(level / upgradingTimeStep));
    if (save->Load<bool>(firstJobKey, false, false)) save->Save(firstJobKey, false, false);
    unitsUpgrading.push_back({unitId, NetworkDateTime::Now() + TimeSpan::FromSeconds(seconds), trainer, false});
    SaveProgress();
}

// Looking one up.

const TimedUnitData* TimedUnitsUpgradeController::GetUnitUpgradingData(const std::string& unitId) const {
    const auto found = std::ranges::find(unitsUpgrading, unitId, &TimedUnitData::unitID);
    return found == unitsUpgrading.end() ? nullptr : &*found;
}

const TimedUnitData* TimedUnitsUpgradeController::FindOf(int trainerIndex) const {
    const auto found = std::ranges::find(unitsUpgrading, trainerIndex, &TimedUnitData::trainerIndex);
    return found == unitsUpgrading.end() ? nullptr : &*found;
}

const std::string* TimedUnitsUpgradeController::GetTrainerUpgradingUnitId(int trainerIndex) const {
    const auto job = FindOf(trainerIndex);
    return job ? &job->unitID : nullptr;
}

bool TimedUnitsUpgradeController::HasUpgradingUsedRV(const std::string& unitId) const {
    const auto job = GetUnitUpgradingData(unitId);
    return job && job->usedRewardedVideo;
}

// Having it sooner.

template <class Change>
void TimedUnitsUpgradeController::ChangeOf(const std::string& unitId, Change change) {
    const auto found = std::ranges::find(unitsUpgrading, unitId, &TimedUnitData::unitID);
    if (found != unitsUpgrading.end()) change(*found);
    SaveProgress();
}

void TimedUnitsUpgradeController::FullyUpgrade(const std::string& unitId) {
    ChangeOf(unitId, [](auto& job) { job.endTrainingTime = NetworkDateTime::Now(); });
}
void TimedUnitsUpgradeController::ReduceUpgradingTimer(const std::string& unitId, float seconds) {
    ChangeOf(unitId, [&](auto& job) { job.endTrainingTime = job.endTrainingTime - TimeSpan::FromSeconds(seconds); });
}
void TimedUnitsUpgradeController::SetUpgradingUsedRewardedVideo(const std::string& unitId, bool used) {
    ChangeOf(unitId, [&](auto& job) { job.usedRewardedVideo = used; });
}

void TimedUnitsUpgradeController::TrainerLeveledUp(int trainerIndex) {
    const DateTime now = NetworkDateTime::Now();
    for (TimedUnitData& job : unitsUpgrading)
        if (job.trainerIndex == trainerIndex) TimedWork::Hasten(job.endTrainingTime, now);
    SaveProgress();
    auto panels = PanelController::Instance();
    if (!panels) return;
    if (auto panel = panels->GetPanel<UnitPanel>()) panel->RefreshUpgradeEndTime();
    if (auto panel = panels->GetPanel<TrainersPanel>()) panel->RefreshTrainersEndTime();
}

int TimedUnitsUpgradeController::GetGemsToInstantlyUnlock(DateTime endTime) const {
    const TimeSpan left = endTime - NetworkDateTime::Now();
    const auto seconds = float(left.TotalSeconds());
    const bool isCheap = Ravelok::EconomySettings::GetConfig()->useNewInstantUpgradeGemPricing;
    for (const GemBand& band : gemBands)
        if (seconds <= band.seconds) return TimedWork::RoundUpTo5(isCheap ? band.cheap : band.dear);
    const int hours = std::max(RoundToInt(float(left.TotalHours()) - 1), 0);
    return TimedWork::RoundUpTo5(isCheap ? 30 + 15 * hours : 400 + 100 * hours);
}

// A training ends.

void TimedUnitsUpgradeController::OnFrame() {
    if (!abActive) return CheckAndFullyTrainUnits();
    if (unitsUpgrading.empty()) return;
    const DateTime now = NetworkDateTime::Now();
    std::vector<std::string> finished;
    for (const TimedUnitData& job : unitsUpgrading)
        if (job.endTrainingTime <= now) finished.push_back(job.unitID);
    for (auto id = finished.rbegin(); id != finished.rend(); ++id) UpgradeAndRemove(*id);
}

void TimedUnitsUpgradeController::CheckAndFullyTrainUnits() {
    if (!checkIfShouldFullyTrain) return;
    checkIfShouldFullyTrain = false;
    while (!unitsUpgrading.empty()) UpgradeAndRemove(std::string(unitsUpgrading.back().unitID));
}

// Who hears of it sees the unit out of training already.
void TimedUnitsUpgradeController::UpgradeAndRemove(const std::string& unitId) {
    const auto found = std::ranges::find(unitsUpgrading, unitId, &TimedUnitData::unitID);
    if (found != unitsUpgrading.end()) {
        const std::string id = unitId;
        unitsUpgrading.erase(found);
        AddToUnseenUnitUpgrades(id);
        CardController::Instance()->SetLevelToTargetLevel(id);
    }
    SaveProgress();
}

void TimedUnitsUpgradeController::AddToUnseenUnitUpgrades(const std::string& unitId) {
    unseenUnitUpgrades.push_back(unitId);
    SaveUnseen();
}
void TimedUnitsUpgradeController::ClearUnseenUnitUpgrades() {
    unseenUnitUpgrades.clear();
    SaveUnseen();
}
void TimedUnitsUpgradeController::SaveProgress() const {
    SaveController::Instance()->Save(jobsKey, false, unitsUpgrading);
}
void TimedUnitsUpgradeController::SaveUnseen() const {
    SaveController::Instance()->Save(unseenKey, false, unseenUnitUpgrades);
}
