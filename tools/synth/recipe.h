#pragma once
#include <map>
#include <string>
#include <variant>

#include "tools/synth/effect.h"
#include "tools/synth/room.h"
#include "tools/synth/score.h"

// All that is written in one file of content/sound: an effect or a piece of music, the room
// it is played in, and how loud it is.
struct Recipe {
    std::variant<Effect, Score> sound;
    Room room;
    float loudness;  // dB under full scale
};

using Instruments = std::map<std::string, Timbre>;

// What they can't make sense of, misspelt words too, they throw out with a word on the place.
Instruments ReadInstruments(const std::string& text);
Recipe ReadRecipe(const std::string& text, const Instruments& instruments);

Stereo Render(const Recipe& recipe);
