#pragma once
#include <vector>

#include "castle/engineer_data.h"
#include "core/mono_singleton.h"

// Who builds: the engineers, their levels and their figures.
class EngineersController : public MonoSingleton<EngineersController> {
public:
    std::vector<EngineerData> engineersData;
    std::vector<EngineerVisualData> engineersVisualData;
    std::vector<Ref<SceneObject>> spawnedEngineers;
    std::vector<float> buildSpeedsPerLevel{1, 1.25f, 1.5f, 1.75f, 2};
    std::vector<int> gemsToUpgrade{50, 100, 250, 500, 1000};

    void SaveData() const;
    // Unlocks all whose arena is reached. Gives the last of them, or -1.
    int CanUnlockEngineer(int arenaIndex);
    // The best who is free, or -1.
    int GetAvaiableEngineer() const;
    int GetGemsNeededToUpgrade(int engineerLevel) const;
    void DestroyEngineers();

    // Any index gives somebody.
    const EngineerData& GetEngineerData(int index) const;
    const EngineerVisualData& GetEngineerVisualData(int index) const;
    // None when nobody is called so, or nobody waits in this arena.
    const EngineerData* GetEngineerData(const std::string& engineerName) const;
    const EngineerVisualData* GetEngineerVisualData(const std::string& engineerName) const;
    const EngineerData* GetEngineerThatUnlocksAtArenaIndex(int arenaIndex) const;

protected:
    void OnInitialized() override;
};
