#pragma once
#include <filesystem>
#include <mutex>

#include "engine/data/json.h"

// The part of the service that hears how the game is played. It keeps a line for each event in
// a file, and when that is full, the one before it.
class EventLog {
public:
    static constexpr size_t Largest = size_t(1) << 20;  // bytes of one file

    explicit EventLog(std::filesystem::path folder) : folder(std::move(folder)) {}
    void Keep(const Json& event);

private:
    std::filesystem::path folder;
    std::mutex mutex;  // events come on several threads
};
