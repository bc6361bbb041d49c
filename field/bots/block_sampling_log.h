#pragma once
#include <array>
#include <string>

#include "engine/math/vector.h"

namespace Ravelok::HumanLikeBots {

// For developers: where an opponent has felt for a block of the player's castle, and what it found.
struct BlockSamplingLog {
    struct Touch {
        Vec2 at;
        bool isHit = false;
    };

    std::string blockType;
    Vec2 position;
    std::array<Touch, 4> hits;
    int hitCount = 0;
    bool isValid = false;
    float timestamp = 0;
};

}  // namespace Ravelok::HumanLikeBots
