#pragma once
#include "engine/object/component.h"

// Marks the Vampire, whose shot heals its friends.
class VampireUnit : public Component {
public:
    bool triggeredShot = false;  // the shot has just been fired, and has healed nobody yet
};
