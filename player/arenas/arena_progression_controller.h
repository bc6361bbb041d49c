#pragma once
#include <vector>

#include "core/mono_singleton.h"
#include "player/arenas/arena_progress_conclusion_data.h"

struct ArenaReward;

// The player's trophies and the arena they lead to. Some changes are only saved and count
// from the next start of the scene on: until then the battle just played still sees the arena
// it was played in, and the menu knows from where to begin its show.
class ArenaProgressionController : public MonoSingleton<ArenaProgressionController> {
public:
    int currentArenaIndex = 0;
    int currentTrophies = 0;
    int highestTrophyCount = 0;  // up to here the menu has shown the rewards of the tracks
    ArenaProgressConclusionData activeArenaProgressConclusionData;
    int trophiesPerWinLose_FinalArena = 100;
    int wildCardsRewardPerArenaMultiplier = 3;

    void LoadFromSave();

    int GetCurrentArenaIndex() const { return currentArenaIndex; }
    int GetCurrentTrophies() const { return currentTrophies; }
    int GetHighestTrophyCount() const { return highestTrophyCount; }
    int GetTrophiesPerWinLoseInFinalArena() const { return trophiesPerWinLose_FinalArena; }
    int GetWildCardsRewardMultiplier() const { return wildCardsRewardPerArenaMultiplier; }
    ArenaProgressConclusionData GetActiveArenaProgressConclusionData() const {
        return activeArenaProgressConclusionData;
    }

    void SetActiveArenaProgressConclusionDataInSession(ArenaProgressConclusionData data) {
        activeArenaProgressConclusionData = data;
    }
    void SetHighestTrophyCountInSession(int trophies) { highestTrophyCount = trophies; }

    void UpdateCurrentArenaIndex(int arenaIndex);  // from the next start of the scene on
    void UpdateCurrentTrophiesInArena(int trophies);
    void UpdateHighestTrophyCount(int trophies);  // from the next start of the scene on
    void SaveActiveArenaProgressConclusionData(const ArenaProgressConclusionData::SaveData& data);
    // What is saved is still to be paid; what the scene remembers is still to be shown.
    ArenaProgressConclusionData UnpaidBattle() const;
    int PaidTrophies() const;  // up to here the rewards of the tracks are paid
    // Empties what is saved; the menu still shows what it has.
    void ResetActiveArenaProgressConclusionData();
    void ResetActiveArenaProgressConclusionDataInSession() { activeArenaProgressConclusionData = {}; }

    // The rewards whose threshold lies above the first count and not above the second.
    std::vector<const ArenaReward*> GetRewardsBetweenTrophies(int fromTrophy, int toTrophy) const;
    int NumberOfReceivedRewardsInArena(int arenaIndex) const;

protected:
    void OnInitialized() override { LoadFromSave(); }
};

// The arena that the player has reached; the first one as long as nobody knows.
inline int CurrentArena() {
    auto arenas = ArenaProgressionController::Instance();
    return arenas ? arenas->GetCurrentArenaIndex() : 0;
}
