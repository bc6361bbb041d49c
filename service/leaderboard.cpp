#include "service/leaderboard.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "engine/data/paths.h"
#include "engine/data/record.h"
#include "service/kept.h"

namespace {

constexpr int inventedPlayers = 12400, mostTrophies = 9600;
constexpr size_t listLength = 100, mostLetters = 60;

std::string TextOf(const Json& question, std::string_view member) {
    const Json* found = question.Find(member);
    return found && found->Is<std::string>() ? found->As<std::string>().substr(0, mostLetters) : "";
}

int TrophiesOf(const Json& question) {
    const Json* found = question.Find("trophies");
    return found && found->Is<int64_t>() ? int(std::clamp<int64_t>(found->As<int64_t>(), 0, 1'000'000)) : 0;
}

struct Icon {
    std::string id;
    static void Fields(auto& field) { field("id", &Icon::id); }
};
struct Icons {
    std::vector<Icon> icons;
    static void Fields(auto& field) { field("icons", &Icons::icons); }
};

}  // namespace

// From the best down. There are few at the top, and many who have just begun.
const std::vector<Leaderboard::Player>& Leaderboard::Invented() {
    static const std::vector<Player> players = [] {
        std::vector<std::string> names;
        std::istringstream lines(ReadResource("config/opponent_names.txt").value_or(""));
        for (std::string name; std::getline(lines, name);)
            if (!name.empty()) names.push_back(name);
        if (names.empty()) names.emplace_back("Player");
        const Icons faces = FromText<Icons>(ReadResource("config/profile_icons.json").value_or("{}"));
        std::vector<Player> made;
        for (size_t i = 0; i < inventedPlayers; ++i) {
            const double share = 1 - double(i) / inventedPlayers;
            made.push_back({names[i * 7919 % names.size()],
                            faces.icons.empty() ? "" : faces.icons[i * 31 % faces.icons.size()].id,
                            int(mostTrophies * std::pow(share, 2.5))});
        }
        return made;
    }();
    return players;
}

Leaderboard::Players Leaderboard::Note(const std::string& id, Player player) {
    std::lock_guard lock(mutex);
    const auto file = folder / "players.json";
    auto players = Kept::Read<Players>(file);
    players[id] = std::move(player);
    Kept::Write(file, players);
    return players;
}

Json Leaderboard::Standings(const Json& question) {
    const std::string id = TextOf(question, "openId");
    if (id.empty()) return Json::Object{{"errCode", 400}, {"errMsg", "nobody asks"}};
    struct Place {
        Player player;
        bool isYou = false;
    };
    std::vector<Place> all;
    // Who has as many trophies as others stands before them.
    for (const auto& [other, player] :
         Note(id, {TextOf(question, "name"), TextOf(question, "avatar"), TrophiesOf(question)}))
        all.push_back({player, other == id});
    for (const Player& player : Invented()) all.push_back({player});
    std::ranges::stable_sort(all, std::greater(), [](const Place& place) { return place.player.trophies; });

    const auto list = [&](size_t from) {
        Json::Array rows;
        for (size_t i = from; i < std::min(from + listLength, all.size()); ++i)
            rows.push_back(Json::Object{{"rank", int(i) + 1},
                                        {"name", all[i].player.name},
                                        {"avatar", all[i].player.avatar},
                                        {"trophies", all[i].player.trophies},
                                        {"isYou", all[i].isYou}});
        return rows;
    };
    const size_t you = size_t(std::ranges::find(all, true, &Place::isYou) - all.begin());
    const size_t around = std::min(you - std::min(you, listLength / 2), all.size() - std::min(all.size(), listLength));
    return Json::Object{
        {"errCode", 0},
        {"errMsg", ""},
        {"data",
         Json::Object{{"rank", int(you) + 1}, {"total", int(all.size())}, {"top", list(0)}, {"around", list(around)}}}};
}
