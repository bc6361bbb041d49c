#pragma once
#include <vector>

#include "tools/synth/sweep.h"

enum class Wave { Sine, Triangle, Square, Saw, Noise, Pluck };

// How loud a tone is from its first moment to its last. Decay and release are the times in
// which it falls by 60 dB; a tone with no sustain rings out by itself.
struct Envelope {
    float attack = 0.002f, hold = 0, decay = 0.2f, sustain = 0, release = 0.05f;

    float LevelAt(float seconds, float gate) const;
    // When it is over for a tone that is held as long as the gate is open.
    float End(float gate) const;
};

// One voice of an effect or of an instrument. Effects give its pitch in Hz; instruments give
// it as a ratio to the note that is played.
struct Layer {
    Wave wave = Wave::Sine;
    Sweep pitch = 1;
    Envelope envelope;
    float start = 0;   // seconds after the beginning
    float length = 0;  // how long an effect holds it; 0 lets it ring out
    float volume = 0;  // dB
    float pan = 0;     // -1 left, 1 right

    // Several copies, out of tune by so many cents at most and spread over the stereo field.
    int copies = 1;
    float detune = 0;

    // Modulates the phase of a sine: bells, electric pianos, barking basses.
    struct Modulation {
        float ratio = 1, depth = 0, decay = 0.2f;
    } modulation;

    struct Vibrato {
        float rate = 5, depth = 0, delay = 0;  // Hz, semitones, seconds
    } vibrato;

    Sweep lowPass, highPass;
    float resonance = 0.7f;
    float brightness = 0.5f;  // of a plucked string, from 0 to 1
    float drive = 0;          // dB into a soft saturation

    // Throws the layer many times: debris, coins, crackle.
    struct Scatter {
        int count = 1;
        float over = 0;    // seconds
        float pitch = 0;   // semitones up or down
        float volume = 0;  // dB that the last one is softer than the first
    } scatter;
};

// What one note, or a whole effect, sounds like.
struct Timbre {
    std::vector<Layer> layers;
};
