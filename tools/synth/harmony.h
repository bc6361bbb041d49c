#pragma once
#include <string_view>
#include <vector>

// Notes as numbers of semitones, 60 being the middle C.
float HertzOf(int note);
// "c4", "f#3", "bb5".
int NoteNamed(std::string_view name);

// A chord as a player would lay it into the hand.
struct Chord {
    int bass = 0;             // between A1 and G#2
    int answer = 0;           // what a bass player sets against it: the fifth, or the root over another bass
    std::vector<int> voices;  // close together, low to high

    // The voice of this number, from 1; beyond the last it goes on an octave higher.
    int Voice(int number) const;
};

// Lays a row of chord symbols ("Dm7", "Bbmaj7", "F/A") so that every voice moves as little
// as it can from one to the next, and none wanders off. It takes the row for a circle.
std::vector<Chord> Lead(const std::vector<std::string_view>& symbols);
