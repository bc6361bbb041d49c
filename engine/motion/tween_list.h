#pragma once
#include <memory>
#include <vector>

#include "engine/motion/tween.h"

// All tweens that run on their own, in the order in which they were made.
class TweenList {
public:
    static Tween Add(std::shared_ptr<Motion> motion);
    // Hands a tween over to a sequence. None if it is over or belongs to one already.
    static std::shared_ptr<Motion> Take(const Tween& tween);
    static std::vector<std::shared_ptr<Motion>> All();

private:
    struct Entry {
        std::shared_ptr<Motion> motion;
        long firstFrame;
    };

    static void Advance();

    static std::vector<Entry> entries;
};
