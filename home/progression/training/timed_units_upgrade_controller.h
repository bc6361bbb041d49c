#pragma once
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/data/instant.h"

// One unit in training.
struct TimedUnitData {
    std::string unitID;
    Instant endTrainingTime;
    int trainerIndex = -1;  // none was free
    bool usedRewardedVideo = false;

    static void Fields(auto& field) {
        using D = TimedUnitData;
        field("unitID", &D::unitID)("endTrainingTime", &D::endTrainingTime)("trainerIndex", &D::trainerIndex);
        field("usedRewardedVideo", &D::usedRewardedVideo);
    }
};

// Trainings of units that take their time. A card keeps its level until its training is over, also
// while a battle is being fought.
class TimedUnitsUpgradeController : public MonoSingleton<TimedUnitsUpgradeController> {
public:
    std::vector<TimedUnitData> unitsUpgrading;    // in the order in which they began
    std::vector<std::string> unseenUnitUpgrades;  // finished, and not yet shown to the player
    std::vector<float> upgradingSecondsPerIndex;  // config/trainers, unless set before
    int upgradingTimeStep = 5;                    // so many levels take equally long
    bool abActive = false;                        // else every level comes at once

    bool CheckIfUpgrading(const std::string& unitId) const { return GetUnitUpgradingData(unitId); }
    // None when it isn't in training.
    const TimedUnitData* GetUnitUpgradingData(const std::string& unitId) const;

    // `level` is the one to be reached. The player has paid already.
    void StartUpgradingProgress(const std::string& unitId, int level);
    float GetUpgradingSecondsToAddPerLevel(int index) const;
    int GetUpgradeTimeInSeconds(int trainerIndex, int startLevel, int upgradingLevels) const;

    int GetGemsToInstantlyUnlock(DateTime endTime) const;

    void FullyUpgrade(const std::string& unitId);
    void ReduceUpgradingTimer(const std::string& unitId, float seconds);
    void SetUpgradingUsedRewardedVideo(const std::string& unitId, bool used);
    bool HasUpgradingUsedRV(const std::string& unitId) const;

    bool IsTrainerInUse(int trainerIndex) const { return FindOf(trainerIndex); }
    const std::string* GetTrainerUpgradingUnitId(int trainerIndex) const;
    // Who learns something while at work saves a quarter of the time that is left.
    void TrainerLeveledUp(int trainerIndex);

    void UpgradeAndRemove(const std::string& unitId);
    void AddToUnseenUnitUpgrades(const std::string& unitId);
    std::vector<std::string>& GetUnseenUnitUpgrades() { return unseenUnitUpgrades; }
    void ClearUnseenUnitUpgrades();
    void SaveProgress() const;
    // Trainings from a time when they took their time.
    void CheckAndFullyTrainUnits();

    void OnStarted() override;
    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    const TimedUnitData* FindOf(int trainerIndex) const;
    template <class Change>
    void ChangeOf(const std::string& unitId, Change change);
    void SaveUnseen() const;

    bool checkIfShouldFullyTrain = true;
};
