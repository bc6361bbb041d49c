#pragma once
#include <vector>

#include "core/mono_singleton.h"
#include "home/progression/training/trainer_data.h"

// Who trains: the trainers and their levels. Each trains one unit at a time, and the better they are
// the sooner it is done.
class TrainersController : public MonoSingleton<TrainersController> {
public:
    static constexpr int HighestLevel = 4;  // shown as 5

    std::vector<TrainerData> trainersData;  // config/trainers, until there is a save
    std::vector<float> upgradingSpeedsPerLevel;
    std::vector<int> gemsToUpgrade{50, 100, 250, 500, 1000};
    // Set by the scene.
    std::vector<TrainerVisualData> trainersVisualData;
    std::vector<Ref<SceneObject>> spawnedTrainersForRawImage;  // their figures in the menu

    Event<> OnTrainerLevelUp;

    void SaveData() const;
    // Unlocks all whose arena is reached. Gives the last of them, or -1.
    int CanUnlockTrainer(int arenaIndex);
    // The best who is free, or -1.
    int GetAvaiableTrainer() const;
    // The gems are somebody else's business.
    void LevelUpTrainer(int index, int gemsNeeded);
    int GetGemsNeededToUpgrade(int trainerLevel) const;
    float GetSpeed(int trainerLevel) const;

    // Any index gives somebody.
    const TrainerData& GetTrainerData(int index) const;
    const TrainerVisualData& GetTrainerVisualData(int index) const;
    // Of this very record, or -1.
    int GetTrainerIndex(const TrainerData& td) const;
    // None when nobody is called so, or nobody waits in this arena.
    const TrainerData* GetTrainerData(const std::string& trainerName) const;
    const TrainerVisualData* GetTrainerVisualData(const std::string& trainerName) const;
    const TrainerData* GetTrainerThatUnlocksAtArenaIndex(int arenaIndex) const;

    // Shows one of the figures; -1 hides all.
    void EnableTrainerAgentByIndex(int trainerIndex);

protected:
    void OnInitialized() override;
};
