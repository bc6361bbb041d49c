#pragma once
#include <functional>
#include <string>

#include "engine/data/json.h"

// The files that the game comes with. What is mistyped there keeps its default. But a file that nobody can read takes
// with it all that it lists, and soon from the player's save too: rather than that, the game ends, and what is wrong
// was its last word. So nobody who reads one has to think of it.
namespace OwnFiles {

// Whoever runs the game says how it ends. All others go on without the file.
inline std::function<void()> onUnreadable = [] {};

// Looks at all of a folder, "config", also at what is read much later. The log tells what is no JSON, and where.
bool AreReadable(const std::string& folder);

// For the Check() of a file's record: where this list or text is empty, the file is as good as unreadable.
void ExpectSome(const auto& value, const char* name) {
    if (value.empty()) throw JsonError("the game can't do without", name);
}

}  // namespace OwnFiles
