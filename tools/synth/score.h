#pragma once
#include <map>
#include <string>
#include <vector>

#include "tools/synth/layer.h"
#include "tools/synth/mix.h"

// A piece of music, written in bars.
//
// A part is a row of bars set apart by '|'; the signs of a bar share it evenly. They are
//     c4 f#5    a note
//     1 2 3 ..  a voice of the chord that sounds there, counted from the lowest
//     r f R     the bass of the chord, its answer (mostly the fifth), the bass an octave higher
//     *         the whole chord
//     x         a drum, which has but one pitch
//     - .       the last note goes on; silence
// Signs joined by '+' sound together; '!' behind one makes it louder, '?' softer.
// A part shorter than the chords of its section starts again.
struct Score {
    struct Player {
        Timbre timbre;
        float volume = 0;  // dB
        float pan = 0;
        float room = 0.2f;
        int transpose = 0;    // semitones
        float touch = 0.95f;  // how much of its length a note is held
    };
    struct Section {
        std::string chords;
        std::map<std::string, std::string> parts;  // by the player's name
    };

    float tempo = 100;    // beats a minute
    int beats = 4;        // in a bar
    float swing = 0;      // how late the second half of a beat comes, in beats
    float looseness = 8;  // milliseconds that a player is early or late at most
    bool isLoop = true;   // else it rings out
    std::map<std::string, Player> players;
    std::map<std::string, Section> sections;
    std::vector<std::string> form;  // sections in the order in which they are played
};

Mix Perform(const Score& score);
