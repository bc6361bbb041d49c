/*
 * Splits a signal at a cutoff, one sample a call. Set changes only the factors and leaves the
 * state alone, so it may come between samples. LowPass and HighPass both advance that state: use
 * one of them, once a sample, and a filter for each channel.
 */
#pragma once
#include <algorithm>
#include <cmath>

#include "engine/math/angle.h"

// A filter of 12 dB per octave that stays calm while its cutoff moves.
class StateFilter {
public:
    void Set(float hertz, float resonance, float sampleRate) {
        // Below half the sample rate the tangent stays finite: at 48000, 30000 Hz becomes 21600.
        float g = std::tan(Pi * std::clamp(hertz, 10.0f, sampleRate * 0.45f) / sampleRate);
        damping = 1 / resonance;
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    }
    float LowPass(float in) {
        Step(in);
        return low;
    }
    float HighPass(float in) {
        Step(in);
        return in - damping * band - low;
    }

private:
    void Step(float in) {
        float rest = in - state2;
        band = a1 * state1 + a2 * rest;
        low = state2 + a2 * state1 + a3 * rest;
        state1 = 2 * band - state1;
        state2 = 2 * low - state2;
    }

    float damping = 1, a1 = 0, a2 = 0, a3 = 0;
    float state1 = 0, state2 = 0, band = 0, low = 0;
};
