#pragma once
#include "tools/synth/layer.h"
#include "tools/synth/mix.h"
#include "tools/synth/random.h"

// One note to be played, or an effect: then its pitch is 1 and its gate stays open.
struct Note {
    double at = 0;  // seconds
    float hertz = 1;
    float gate = 1e6f;  // seconds until it is let go
    float volume = 1;
    float pan = 0;
    float room = 0;  // share that goes into the room
};

void Play(const Timbre& timbre, const Note& note, Random& random, Mix& mix);
