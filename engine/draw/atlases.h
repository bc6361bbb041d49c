#pragma once
#include "engine/draw/sprite.h"

// Keeps the sheets on which the build has packed all pictures. Only some of them have room at a time: those that are
// seen, and beside them as many as fit of those that may be seen next. What is shown is always whole, and what was
// loaded ahead costs its frame nothing.
class Atlases {
public:
    // A picture by its name, "icons/coin"; none when the build has left no such thing.
    static std::shared_ptr<const Sprite> Find(const std::string& name);
    static bool Has(const std::string& name);

    // Between two frames: has those loaded that the last one missed, and another one that may be seen next. Within a
    // frame nobody asks for anything: the system may let it wait for whoever it wakes.
    static void LoadAhead();
};
