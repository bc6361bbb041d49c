#pragma once
#include <filesystem>
#include <map>
#include <mutex>
#include <string>

#include "engine/data/json.h"

// The part of the service that counts how often friends have come by a player's shares: today, and ever.
class ShareCounts {
public:
    explicit ShareCounts(const std::filesystem::path& folder) : file(folder / "shares.json") {}

    // Somebody has come by a share. False where it doesn't say whose.
    bool Count(const Json& entry);
    Json Of(const std::string& player);

private:
    struct Shares {
        std::string day;
        int daily = 0, lifeTime = 0;

        static void Fields(auto& field) {
            field("day", &Shares::day)("daily", &Shares::daily)("lifeTime", &Shares::lifeTime);
        }
        void Begin(const std::string& today);
    };
    using All = std::map<std::string, Shares>;  // by player

    std::filesystem::path file;
    std::mutex mutex;  // questions come on several threads
};
