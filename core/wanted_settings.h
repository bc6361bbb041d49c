#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/class_state.h"

// Switches of the game that stand otherwise for one start, as a developer asked: "ArenaConfig.specialLevels=true".
class WantedSettings {
public:
    // Throws std::invalid_argument, in words for whoever wrote it.
    static void Add(const std::string& words);
    // Over those of this build, which stand already.
    static void Install();

private:
    static inline ClassState<std::vector<std::function<void()>>> wanted;
};
