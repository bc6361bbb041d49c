#pragma once
#include <vector>

#include "tools/synth/layer.h"
#include "tools/synth/mix.h"

// A single sound of the game. One that loops goes on for ever: its layers are sustained, and
// what would come after its end fades out over its beginning. Tones close best when a whole
// number of their waves fits.
struct Effect {
    Timbre timbre;
    std::vector<float> strokes = {0};  // seconds at which all of it is heard: hammers strike more than once
    float length = 3;                  // seconds after which it must be over; silence at the end is cut
    float room = 0;                    // share that goes into the room
    bool isLoop = false;
};

Mix Perform(const Effect& effect);
