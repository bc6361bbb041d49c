#pragma once
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

// A new, empty folder for the player of one test: tests run side by side, and each would
// otherwise find the preferences of another.
class PlayerFolder {
public:
    PlayerFolder() {
        std::filesystem::remove_all(path);  // of a killed test whose process had the same number
        setenv("CASTLES_DATA", path.c_str(), 1);
    }
    ~PlayerFolder() { std::filesystem::remove_all(path); }
    PlayerFolder(const PlayerFolder&) = delete;

    const std::filesystem::path path =
        std::filesystem::temp_directory_path() / ("castles-player-" + std::to_string(getpid()));
};
