#include "home/match/leaderboard_controller.h"

#include <sstream>

#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/math/random.h"

void LeaderboardController::OnInitialized() {
    if (!names.empty()) return;
    std::string file = "config/opponent_names.txt";
    auto text = ReadResource(file);
    if (!text) return Log::Error("There is no " + file);
    std::istringstream lines(*text);
    for (std::string name; std::getline(lines, name);)
        if (!name.empty()) names.push_back(name);
}

std::string LeaderboardController::GetRandomUsername() const { return names.empty() ? "Player" : GetRandom(names); }
