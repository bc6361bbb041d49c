/*
 * Parses every .json file lying directly in one folder of the content, only to see whether that
 * works. The loop goes on after a mistake, so one run logs all bad files.
 */
#include "engine/data/own_files.h"

#include "engine/base/log.h"
#include "engine/data/json.h"
#include "engine/data/paths.h"

bool OwnFiles::AreReadable(const std::string& folder) {
    bool areReadable = true;
    for (const auto& entry : std::filesystem::directory_iterator(Paths::Content() / folder)) {
        if (entry.path().extension() != ".json") continue;
        try {
            Json::Parse(ReadFile(entry.path()).value_or(""));
        } catch (const JsonError& mistake) {
            Log::Error(folder + "/" + entry.path().filename().string() + ": " + mistake.what());
            areReadable = false;
        }
    }
    return areReadable;
}
