#pragma once
#include <vector>

#include "core/mono_singleton.h"
#include "engine/math/vector.h"
#include "home/workshop/works/engineer_data.h"

class CastleManager;

// Who builds: the engineers, their levels, and their figures beside the castle of the menu.
class EngineersController : public MonoSingleton<EngineersController> {
public:
    // Set by the scene.
    std::vector<EngineerData> engineersData;  // until there is a save
    std::vector<EngineerVisualData> engineersVisualData;
    std::vector<Ref<SceneObject>> engineerPrefabs;     // their figures
    Ref<CastleManager> castleManager;                  // the castle that they stroll around
    Ref<SceneObject> castleHolder;                     // its blocks, in whose space the cells lie
    std::vector<Ref<SceneObject>> engineerUIElements;  // their rows on the castle screen
    std::vector<float> buildSpeedsPerLevel{1, 1.25f, 1.5f, 1.75f, 2};
    std::vector<int> gemsToUpgrade{50, 100, 250, 500, 1000};
    float engineerYPosition = -4.8f;  // the ground

    std::vector<Ref<SceneObject>> spawnedEngineers;
    bool holdIdleEngineersAtBorder = false;

    void SaveData() const;
    // Unlocks all whose arena is reached. Gives the last of them, or -1.
    int CanUnlockEngineer(int arenaIndex);
    // The best who is free, or -1.
    int GetAvaiableEngineer() const;
    // The gems are somebody else's business.
    void LevelUpEngineer(int index, int gemsNeeded);
    int GetGemsNeededToUpgrade(int engineerLevel) const;
    float GetBuildSpeed(int engineerLevel) const;

    // Sends everybody to where they are needed. Who is missing comes.
    void SpawnEngineers();
    void DestroyEngineers();
    // Keeps those who have nothing to do from walking through the picture.
    void HoldIdleEngineersAtBorder(bool hold);
    bool CheckIfTargetPositionIsTooClose(Vec2 position) const;
    Ref<SceneObject> GetEngineerWithIndex(int index) const;
    bool EngineerAlreadySpawned(int index) const { return GetEngineerWithIndex(index) != nullptr; }

    // Any index gives somebody.
    const EngineerData& GetEngineerData(int index) const;
    const EngineerVisualData& GetEngineerVisualData(int index) const;
    // Of this very record, or -1.
    int GetEngineerIndex(const EngineerData& ed) const;
    // None when nobody is called so, or nobody waits in this arena.
    const EngineerData* GetEngineerData(const std::string& engineerName) const;
    const EngineerVisualData* GetEngineerVisualData(const std::string& engineerName) const;
    const EngineerData* GetEngineerThatUnlocksAtArenaIndex(int arenaIndex) const;

protected:
    void OnInitialized() override;

private:
    bool IsFree(int engineer) const;
    void SendToWork(int engineer);
    void LetGo(int engineer, std::vector<float>& usedPlaces);
    Ref<SceneObject> MakeFigure(int engineer, Vec2 position);
    void HoldAtBorder(const Ref<SceneObject>& figure, Vec2 castle);
    bool IsBorderSpotOccupied(float x, Vec2 castle, float minSeparation, const Ref<SceneObject>& ignore) const;
    Vec2 CastleBounds() const;
};
