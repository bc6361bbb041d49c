#pragma once
#include <string>
#include <vector>

#include "tools/synth/layer.h"

// One syllable out of a throat: a little air, and then a vowel.
struct Syllable {
    // a e i o u as in Italian, @ as in "uh", m behind closed lips. Several glide from one to the next.
    std::string vowel;
    float size = 1;            // of whoever speaks: a giant has 1.3, a fairy 0.8
    std::vector<float> pitch;  // Hz, spread evenly over the syllable
    float length = 0.15f;      // seconds

    float start = 0, volume = 0;
    float breath = -9;    // dB; a singer has hardly any, a whisper is nothing else
    float resonance = 5;  // speaks through the nose, or through a radio
    Wave wave = Wave::Saw;
    float drive = 0;
    Layer::Vibrato vibrato;  // a fast one growls
};

std::vector<Layer> Speak(const Syllable& syllable);
