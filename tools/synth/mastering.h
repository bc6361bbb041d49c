#pragma once
#include "tools/synth/mix.h"

// The last step before the file: every sound comes out as loud as it is meant to be heard.

// Decibels under full scale of the loudest tenth of a second (an effect) or of the whole (a
// loop), without the lowest bass, which small speakers don't give.
float Loudness(const Stereo& sound, bool isLoop);

// Brings the sound to this loudness. Peaks that would not fit are bent round softly.
void Master(Stereo& sound, float loudness, bool isLoop);

// Cuts the silence before and behind: a sound is heard in the moment in which it is played.
void Trim(Stereo& sound);
