#include "service/event_log.h"

#include <fstream>

namespace fs = std::filesystem;

void EventLog::Keep(const Json& event) {
    const std::string line = event.Text() + "\n";
    const fs::path file = folder / "events.jsonl";
    std::lock_guard lock(mutex);
    fs::create_directories(folder);
    if (fs::exists(file) && fs::file_size(file) + line.size() > Largest)
        fs::rename(file, folder / "events_before.jsonl");
    std::ofstream(file, std::ios::binary | std::ios::app) << line;
}
