#include "home/progression/training/trainers_controller.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "engine/base/wrapped.h"
#include "engine/data/assets.h"
#include "home/progression/training/timed_units_upgrade_controller.h"

namespace {

constexpr const char* saveKey = "TrainersData";

const auto& Clamped(const auto& list, int index) { return list.at(size_t(std::clamp(index, 0, int(list.size()) - 1))); }

template <class T>
const T* FindBy(const std::vector<T>& list, auto member, const auto& value) {
    const auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

}  // namespace

void TrainersController::OnInitialized() {
    if (const auto school = Assets<TrainingSchool>::Load("config/trainers")) {
        if (trainersData.empty()) trainersData = school->trainers;
        if (upgradingSpeedsPerLevel.empty()) upgradingSpeedsPerLevel = school->speeds;
    }
    auto save = SaveController::Instance();
    if (save->Exists(saveKey))
        trainersData = save->Load<std::vector<TrainerData>>(saveKey, false);
    else
        SaveData();
}

void TrainersController::SaveData() const { SaveController::Instance()->Save(saveKey, false, trainersData); }

int TrainersController::CanUnlockTrainer(int arenaIndex) {
    int last = -1;
    for (size_t i = 0; i < trainersData.size(); ++i) {
        TrainerData& trainer = trainersData[i];
        if (trainer.unlocked || trainer.unlockAtArena > arenaIndex) continue;
        trainer.unlocked = true;
        last = int(i);
    }
    if (last >= 0) SaveData();
    return last;
}

int TrainersController::GetAvaiableTrainer() const {
    auto jobs = TimedUnitsUpgradeController::Instance();
    int best = -1;
    for (int i = 0; i < int(trainersData.size()); ++i) {
        const TrainerData& trainer = trainersData[size_t(i)];
        if (!trainer.unlocked || (jobs && jobs->IsTrainerInUse(i))) continue;
        if (best < 0 || trainer.level > trainersData[size_t(best)].level) best = i;
    }
    return best;
}

void TrainersController::LevelUpTrainer(int index, int /*gemsNeeded*/) {
    if (index < 0 || index >= int(trainersData.size())) return;
    int& level = trainersData[size_t(index)].level;
    if (level >= HighestLevel) return;
    ++level;
    OnTrainerLevelUp();
    SaveData();
    if (auto jobs = TimedUnitsUpgradeController::Instance()) jobs->TrainerLeveledUp(index);
}

int TrainersController::GetGemsNeededToUpgrade(int trainerLevel) const { return Clamped(gemsToUpgrade, trainerLevel); }
float TrainersController::GetSpeed(int trainerLevel) const {
    return upgradingSpeedsPerLevel.empty() ? 1 : Clamped(upgradingSpeedsPerLevel, trainerLevel);
}

const TrainerData& TrainersController::GetTrainerData(int index) const { return Wrapped(trainersData, index); }
const TrainerVisualData& TrainersController::GetTrainerVisualData(int index) const {
    return Wrapped(trainersVisualData, index);
}

int TrainersController::GetTrainerIndex(const TrainerData& td) const {
    const bool isOurs = !trainersData.empty() && &td >= &trainersData.front() && &td <= &trainersData.back();
    return isOurs ? int(&td - trainersData.data()) : -1;
}

const TrainerData* TrainersController::GetTrainerData(const std::string& trainerName) const {
    return FindBy(trainersData, &TrainerData::trainerName, trainerName);
}
const TrainerVisualData* TrainersController::GetTrainerVisualData(const std::string& trainerName) const {
    return FindBy(trainersVisualData, &TrainerVisualData::trainerName, trainerName);
}
const TrainerData* TrainersController::GetTrainerThatUnlocksAtArenaIndex(int arenaIndex) const {
    return FindBy(trainersData, &TrainerData::unlockAtArena, arenaIndex);
}

void TrainersController::EnableTrainerAgentByIndex(int trainerIndex) {
    for (size_t i = 0; i < spawnedTrainersForRawImage.size(); ++i)
        if (const auto& figure = spawnedTrainersForRawImage[i]) figure->SetActive(int(i) == trainerIndex);
}
