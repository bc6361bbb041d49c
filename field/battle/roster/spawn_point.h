#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

// A place in a castle where a unit can stand.
class SpawnPoint : public Component {
public:
    Vec2 index;  // its cell of the castle: column and row
    bool occupied = false;
};
