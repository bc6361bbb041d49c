#include "home/retention/leaderboard/wlb_players_names_debug_dump.h"

#include <optional>

#include "core/save/save_controller.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "home/retention/leaderboard/weekly_leaderboard_data.h"

void WLBPlayersNamesDebugDump::DumpNames() const {
    auto save = SaveController::Instance();
    if (!save) return Log::Error("There is no save to read the rivals' names from");
    if (!save->Exists(key)) return Log::Warning("No rivals are saved under " + key);
    try {
        auto rivals = save->Load<std::vector<std::optional<WeeklyLeaderboardPlayerEntry>>>(key, false);
        std::string lines;
        for (const auto& rival : rivals) lines += (rival ? CleanName(rival->playerName) : "<null entry>") + "\n";
        auto path = Paths::UserData() / outputFileName;
        WriteFile(path, lines);
        Log::Info(Format("{0} names of {1} ({2}) written to {3}", rivals.size(), key, fileName, path.string()));
    } catch (const std::exception& error) {
        Log::Error(Format("The names of {0} ({1}) can't be written: {2}", key, fileName, error.what()));
    }
}

std::string WLBPlayersNamesDebugDump::CleanName(std::string raw) {
    std::erase_if(raw, [](char c) { return c == '\r' || c == '\n'; });
    const char* blanks = " \t";
    size_t first = raw.find_first_not_of(blanks);
    return first == std::string::npos ? "" : raw.substr(first, raw.find_last_not_of(blanks) - first + 1);
}
