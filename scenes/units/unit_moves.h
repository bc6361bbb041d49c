#pragma once
#include <memory>

#include "engine/motion/animation.h"

// All that units do with their bodies. It moves the joints of the figure; what hangs on them may have a motion of its
// own.
std::shared_ptr<const AnimationSet> UnitMoves();

constexpr float trainingSeconds = 0.5f;  // from jump to jump
