#pragma once
#include <vector>

#include "engine/math/vector.h"

// Movements that leave a place and come to rest where they began. `vibrato` is how often
// they strike in a second; there are two strikes at least: out and home.

// One blow and its echo. Elasticity says how far it swings to the other side: not at all
// with 0, as far as to the first with 1.
class Punch {
public:
    Punch(float seconds, int vibrato, float elasticity);
    // How much of the blow is to be seen when the share t of the time is over.
    float At(float t) const;

private:
    float Turn(int index) const;

    int strikes;
    float elasticity;
};

// Trembles in the plane. With a randomness of 0 degrees it goes to and fro on one line, with
// 90 it goes anywhere.
class Shake {
public:
    Shake(float seconds, int vibrato, float randomness, bool fadesOut);
    // Within the disc of radius 1.
    Vec2 At(float t) const;

private:
    std::vector<Vec2> turns;  // where it turns round; the first and the last are at rest
};
