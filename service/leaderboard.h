#pragma once
#include <filesystem>
#include <map>
#include <mutex>
#include <string>

#include "engine/data/json.h"

// The part of the service that ranks everybody in the world by their trophies. Most of them are invented.
class Leaderboard {
public:
    explicit Leaderboard(std::filesystem::path folder) : folder(std::move(folder)) {}

    // Notes what the player tells of themselves; gives the best of all, and those around the player.
    Json Standings(const Json& question);

private:
    struct Player {
        std::string name, avatar;
        int trophies = 0;

        static void Fields(auto& field) {
            field("name", &Player::name)("avatar", &Player::avatar)("trophies", &Player::trophies);
        }
    };
    using Players = std::map<std::string, Player>;  // by their ids

    static const std::vector<Player>& Invented();
    Players Note(const std::string& id, Player player);

    std::filesystem::path folder;
    std::mutex mutex;  // questions come on several threads
};
