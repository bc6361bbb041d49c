#include "service/fair_clock.h"

#include <algorithm>
#include <ctime>

#include "engine/base/device_clock.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"

struct FairClock::Memory {
    int64_t told = 0, ahead = 0;  // in ticks
    static void Fields(auto& field) { field("told", &Memory::told)("ahead", &Memory::ahead); }
};

namespace {

// Seconds since the computer was started, asleep or awake. Nobody sets them.
double SinceStart() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

}  // namespace

FairClock::FairClock(std::filesystem::path file) : file(std::move(file)), running(SinceStart()) {
    Memory memory;
    try {
        if (const auto text = ReadFile(this->file)) memory = FromText<Memory>(*text);
    } catch (const JsonError&) {
        memory = {};  // it begins anew
    }
    const DateTime shown = DeviceClock::UtcNow(), told(memory.told);
    begin = shown >= told ? shown : std::max(shown + TimeSpan(memory.ahead), told);
    ahead = begin - shown;
}

DateTime FairClock::UtcNow() {
    std::lock_guard lock(mutex);
    const DateTime now = begin + TimeSpan::FromSeconds(SinceStart() - running);
    if (now - remembered > TimeSpan::FromMinutes(1)) Remember(now);
    return now;
}

void FairClock::Remember(DateTime now) {
    remembered = now;
    try {
        std::filesystem::create_directories(file.parent_path());
        WriteFile(file, ToText(Memory{now.Ticks(), ahead.Ticks()}));
    } catch (const std::exception&) {
        // The disk is full: whoever asks for the date still gets it.
    }
}
