/*
 * Finds a clip's index by searching from the front, so the first of two equal names wins.
 */
#include "engine/motion/animation.h"

#include <algorithm>
#include <stdexcept>

int AnimationSet::IndexOf(const std::string& clip) const {
    if (clip.empty()) return -1;
    auto found = std::find_if(clips.begin(), clips.end(), [&](auto& candidate) { return candidate.name == clip; });
    if (found == clips.end()) throw std::invalid_argument("No animation clip \"" + clip + '"');
    return int(found - clips.begin());
}
