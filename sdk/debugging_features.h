#pragma once
#include <string>

#include "engine/base/class_state.h"

namespace Mistvale {

// What a developer wants the next start to begin with. Each wish counts for one start.
class DebuggingFeatures {
public:
    // As if an advertisement with this id had brought the player.
    static void DebugIaaTracking(const std::string& mistId);
    // Without anything that this device remembers.
    static void ClearData();

    // Before the start reads anything.
    static void Run();
    // The advertisement's id in a start that was wished for so; empty in all others.
    static inline ClassState<std::string> DebuggingMistId;
};

}  // namespace Mistvale
