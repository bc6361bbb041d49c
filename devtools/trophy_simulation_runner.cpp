#include "devtools/trophy_simulation_runner.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "home/result/enemy_trophy_selector.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/catalogue/so_holder.h"

namespace {

int AnyTrophiesWithin(const ArenaData& arena) {
    return arena.maxTrophies > arena.trophiesRequired ? Random::Range(arena.trophiesRequired, arena.maxTrophies)
                                                      : arena.trophiesRequired;
}

}  // namespace

std::string TrophySimulationRunner::SimulateArena(ArenaProgressionController& player, int arena) const {
    std::string rows;
    player.currentArenaIndex = arena;
    for (int entry = 0; entry < std::max(entriesPerArena, 1); ++entry) {
        player.currentTrophies = AnyTrophiesWithin(SOHolder::Instance()->GetArenaData(arena));
        const int enemy = EnemyTrophySelector::GetEnemyTrophies();
        const bool isWon = Random::Value() < Clamp01(winChance);
        const int change = EnemyTrophySelector::CalculateTrophyChange(isWon);
        rows += Format("\n{0};{1};{2};{3}", arena, player.currentTrophies, enemy, isWon ? change : -change);
    }
    return rows;
}

void TrophySimulationRunner::RunTrophySimulation() {
    const auto player = ArenaProgressionController::Instance();
    const auto holder = SOHolder::Instance();
    if (!player || !holder)
        return Log::Error(
            "[TrophySimulationRunner] Missing ArenaProgressionController or SOHolder. Run in Play Mode from a scene "
            "that has them.");
    const int arenaBefore = player->currentArenaIndex, trophiesBefore = player->currentTrophies;
    std::string table = "[TrophySimulationRunner CSV]\narenaIndex;playerTrophies;enemyTrophies;trophyChange";
    const int arenas = std::min(std::max(arenasToSimulate, 1), int(holder->GetArenas().size()));
    for (int arena = 0; arena < arenas; ++arena) table += SimulateArena(*player, arena);
    Log::Info(table);
    player->currentArenaIndex = arenaBefore;
    player->currentTrophies = trophiesBefore;
    EnemyTrophySelector::ClearCurrentMatchEnemyTrophies();
}
