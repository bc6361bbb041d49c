// How chords are laid and led.
#include "tools/synth/harmony.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <set>
#include <stdexcept>

namespace {

std::set<int> PitchesOf(const Chord& chord) {
    std::set<int> pitches;
    for (int voice : chord.voices) pitches.insert(voice % 12);
    return pitches;
}

TEST(Harmony, NamesMeanTheirNotes) {
    EXPECT_EQ(NoteNamed("c4"), 60);
    EXPECT_EQ(NoteNamed("f#3"), 54);
    EXPECT_EQ(NoteNamed("bb5"), 82);
    EXPECT_NEAR(HertzOf(NoteNamed("a4")), 440, 1e-3);

    auto chords = Lead({"C", "F#m7", "Bbmaj7", "D/F#", "A7sus4"});
    EXPECT_EQ(PitchesOf(chords[0]), (std::set{0, 4, 7}));
    EXPECT_EQ(PitchesOf(chords[1]), (std::set{6, 9, 1, 4}));
    EXPECT_EQ(PitchesOf(chords[2]), (std::set{10, 2, 5, 9}));
    EXPECT_EQ(PitchesOf(chords[3]), (std::set{2, 6, 9}));
    EXPECT_EQ(PitchesOf(chords[4]), (std::set{9, 2, 4, 7}));
    EXPECT_EQ(chords[0].bass % 12, 0);
    EXPECT_EQ(chords[0].answer - chords[0].bass, 7);
    EXPECT_EQ(chords[3].bass % 12, 6);
    EXPECT_EQ(chords[3].answer % 12, 2);
}

TEST(Harmony, VoicesMoveByStepsAndStayInTheMiddle) {
    auto chords = Lead({"C", "Am", "F", "G", "Em", "Am", "Dm", "G", "C", "F", "Bb", "Eb", "Ab", "G"});
    for (size_t i = 0; i < chords.size(); i++) {
        auto &voices = chords[i].voices, &next = chords[(i + 1) % chords.size()].voices;
        for (size_t voice = 0; voice < voices.size(); voice++) {
            EXPECT_LE(std::abs(next[voice] - voices[voice]), 4) << "chord " << i;
            EXPECT_GE(voices[voice], 52);
            EXPECT_LE(voices[voice], 74);
        }
    }
}

TEST(Harmony, NonsenseIsRefused) {
    EXPECT_THROW(Lead({"H"}), std::runtime_error);
    EXPECT_THROW(Lead({"Cmaj8"}), std::runtime_error);
    EXPECT_THROW(NoteNamed("c"), std::runtime_error);
    EXPECT_THROW(NoteNamed("x4"), std::runtime_error);
}

}  // namespace
