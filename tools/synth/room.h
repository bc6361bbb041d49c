#pragma once
#include "tools/synth/mix.h"

// The room in which everything is played, and an echo for those who want one.
struct Room {
    float decay = 1.2f;     // seconds until it is silent
    float volume = -10;     // dB, of what is sent into it
    float lowPass = 5000;   // Hz; soft walls swallow the treble
    float echo = 0;         // seconds between two echoes
    float echoVolume = -9;  // dB that each one is softer than the last
};

// Adds the answer of the room to the straight sound. In a loop the room already rings at the
// beginning with what was played at the end.
Stereo AddRoom(Mix mix, const Room& room);
