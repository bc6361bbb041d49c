#pragma once
#include <filesystem>
#include <mutex>

#include "engine/base/date_time.h"

// The date that the service tells, on which all of the game's timers stand. It begins with the computer's, but no one
// moves it while it runs, and it never goes back: where the computer's clock was set back it goes on from where it
// was, until that clock has caught up.
class FairClock {
public:
    // It remembers in the file what it has told.
    explicit FairClock(std::filesystem::path file);
    DateTime UtcNow();

private:
    struct Memory;
    void Remember(DateTime now);

    const std::filesystem::path file;
    DateTime begin;
    TimeSpan ahead;  // of the computer's clock
    double running = 0;
    DateTime remembered;
    std::mutex mutex;  // questions come on several threads
};
