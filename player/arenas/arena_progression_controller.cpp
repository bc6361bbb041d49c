#include "player/arenas/arena_progression_controller.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "player/arenas/arena_data.h"
#include "player/catalogue/so_holder.h"

namespace {

constexpr const char* arenaKey = "CurrentArenaIndex";
constexpr const char* trophiesKey = "CurrentTrophies";
constexpr const char* highestKey = "HighestTrophyCount";
constexpr const char* recordKey = "ActiveArenaProgressConclusionData";

void Save(const char* key, const auto& value) { SaveController::Instance()->Save(key, false, value); }

}  // namespace

void ArenaProgressionController::LoadFromSave() {
    auto save = SaveController::Instance();
    currentArenaIndex = std::max(save->Load<int>(arenaKey, false), 0);
    // A later version may have fewer arenas.
    if (auto records = SOHolder::Instance())
        currentArenaIndex = std::min(currentArenaIndex, int(records->GetArenas().size()) - 1);
    currentTrophies = save->Load<int>(trophiesKey, false);
    highestTrophyCount = PaidTrophies();
    activeArenaProgressConclusionData = UnpaidBattle();
}

ArenaProgressConclusionData ArenaProgressionController::UnpaidBattle() const {
    const ArenaProgressConclusionData battle(
        SaveController::Instance()->Load<ArenaProgressConclusionData::SaveData>(recordKey, false));
    const auto records = SOHolder::Instance();
    const bool isThere = battle.arenaIndex >= 0 && (!records || battle.arenaIndex < int(records->GetArenas().size()));
    return isThere ? battle : ArenaProgressConclusionData();
}

int ArenaProgressionController::PaidTrophies() const {
    return SaveController::Instance()->Load<int>(highestKey, false);
}

void ArenaProgressionController::UpdateCurrentArenaIndex(int arenaIndex) { Save(arenaKey, arenaIndex); }
void ArenaProgressionController::UpdateHighestTrophyCount(int trophies) { Save(highestKey, trophies); }

void ArenaProgressionController::UpdateCurrentTrophiesInArena(int trophies) {
    currentTrophies = trophies;
    Save(trophiesKey, trophies);
}

void ArenaProgressionController::SaveActiveArenaProgressConclusionData(
    const ArenaProgressConclusionData::SaveData& data) {
    activeArenaProgressConclusionData = ArenaProgressConclusionData(data);
    Save(recordKey, data);
}

void ArenaProgressionController::ResetActiveArenaProgressConclusionData() {
    Save(recordKey, ArenaProgressConclusionData::SaveData());
}

std::vector<const ArenaReward*> ArenaProgressionController::GetRewardsBetweenTrophies(int fromTrophy,
                                                                                      int toTrophy) const {
    std::vector<const ArenaReward*> crossed;
    for (const ArenaData& arena : SOHolder::Instance()->GetArenas()) {
        // The last arena has no end, so it counts as passed and its track never pays.
        if (fromTrophy >= arena.maxTrophies) continue;
        std::vector<int> thresholds = arena.GetAllRewardThresholds();
        auto& rewards = arena.GetRewards();
        for (size_t i = 0; i < std::min(thresholds.size(), rewards.size()); ++i)
            if (fromTrophy < thresholds[i] && thresholds[i] <= toTrophy) crossed.push_back(&rewards[i]);
    }
    return crossed;
}

int ArenaProgressionController::NumberOfReceivedRewardsInArena(int arenaIndex) const {
    const ArenaData& arena = SOHolder::Instance()->GetArenaData(arenaIndex);
    int reached = std::min(highestTrophyCount, arena.maxTrophies - 1);
    std::vector<int> thresholds = arena.GetAllRewardThresholds();
    auto firstMissing = std::ranges::find_if(thresholds, [=](int threshold) { return threshold > reached; });
    return int(firstMissing - thresholds.begin());
}
