/*
 * Keeps the list of engineers, unlocks them by arena and finds the best one who is free. The list
 * is loaded from the save at the start, and written back when somebody is unlocked. An engineer's
 * index in it is also what the timed building jobs are asked about, so the order of the list has
 * to stay stable while jobs run.
 */
#include "castle/engineers_controller.h"

#include <algorithm>

#include "castle/timed_castle_building_controller.h"
#include "core/save/save_controller.h"

namespace {

constexpr const char* key = "EngineersData";

// The pointer leads into the list itself, so it holds only until the list is changed or loaded
// anew.
template <class T, class Test>
const T* Find(const std::vector<T>& list, Test test) {
    const auto found = std::find_if(list.begin(), list.end(), test);
    return found == list.end() ? nullptr : &*found;
}

}  // namespace

void EngineersController::OnInitialized() {
    auto save = SaveController::Instance();
    if (!save) return;
    // A save without the key gets the list as it was set up; one with it replaces that list
    // entirely.
    if (save->Exists(key))
        engineersData = save->Load<std::vector<EngineerData>>(key, false);
    else
        SaveData();
}

void EngineersController::SaveData() const {
    if (auto save = SaveController::Instance()) save->Save(key, false, engineersData);
}

// The result is the highest index unlocked now, not the latest arena. If the engineers 1 and 2
// wait for the arenas 1 and 3, a call with 3 unlocks both and gives 2; the same call again gives
// -1 and saves nothing.
int EngineersController::CanUnlockEngineer(int arenaIndex) {
    int last = -1;
    for (size_t i = 0; i < engineersData.size(); ++i) {
        EngineerData& engineer = engineersData[i];
        if (engineer.unlocked || engineer.unlockAtArena > arenaIndex) continue;
        engineer.unlocked = true;
        last = int(i);
    }
    if (last >= 0) SaveData();
    return last;
}

// Without a building controller, everyone who is unlocked counts as free. On equal levels the
// lower index wins: the levels 2, 3 and 3 give index 1.
int EngineersController::GetAvaiableEngineer() const {
    auto jobs = TimedCastleBuildingController::Instance();
    int best = -1;
    for (int i = 0; i < int(engineersData.size()); ++i) {
        const EngineerData& engineer = engineersData[size_t(i)];
        if (!engineer.unlocked || (jobs && jobs->IsEngineerInUse(i))) continue;
        if (best < 0 || engineer.level > engineersData[size_t(best)].level) best = i;
    }
    return best;
}

// Levels beyond the list get its last price and negative ones its first: with the default prices,
// level 7 costs 1000. The list needs at least one entry.
int EngineersController::GetGemsNeededToUpgrade(int engineerLevel) const {
    return gemsToUpgrade[size_t(std::clamp(engineerLevel, 0, int(gemsToUpgrade.size()) - 1))];
}

void EngineersController::DestroyEngineers() {
    // Figures that are already gone are skipped.
    for (const auto& engineer : spawnedEngineers)
        if (engineer) Destroy(engineer);
    spawnedEngineers.clear();
}

// A negative index gives the first engineer, and one past the end wraps around: of 5 engineers,
// index 7 gives number 2. The list must not be empty.
const EngineerData& EngineersController::GetEngineerData(int index) const {
    return engineersData[size_t(std::max(index, 0)) % engineersData.size()];
}
// Wraps by the length of its own list, so an index past the end of either list may give different
// engineers here and in GetEngineerData. The name is what ties the two together.
const EngineerVisualData& EngineersController::GetEngineerVisualData(int index) const {
    return engineersVisualData[size_t(std::max(index, 0)) % engineersVisualData.size()];
}
const EngineerData* EngineersController::GetEngineerData(const std::string& engineerName) const {
    return Find(engineersData, [&](const auto& engineer) { return engineer.engineerName == engineerName; });
}
const EngineerVisualData* EngineersController::GetEngineerVisualData(const std::string& engineerName) const {
    return Find(engineersVisualData, [&](const auto& engineer) { return engineer.engineerName == engineerName; });
}
// Asks for exactly this arena, unlike CanUnlockEngineer, which also takes earlier ones. Whether
// the engineer is already unlocked doesn't matter.
const EngineerData* EngineersController::GetEngineerThatUnlocksAtArenaIndex(int arenaIndex) const {
    return Find(engineersData, [&](const auto& engineer) { return engineer.unlockAtArena == arenaIndex; });
}
