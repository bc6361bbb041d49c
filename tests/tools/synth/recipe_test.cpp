// From the text of a recipe to the finished sound.
#include "tools/synth/recipe.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>

#include "engine/sound/state_filter.h"
#include "tools/synth/mastering.h"

namespace {

const char* const band = R"({
    "organ": [{"envelope": {"attack": 0.01, "decay": 1, "sustain": 1, "release": 0.4}}],
    "drum": [{"pitch": 900, "envelope": {"decay": 0.05}}]
})";

Stereo Render(const std::string& text) { return Render(ReadRecipe(text, ReadInstruments(band))); }

// When it begins to sound after at least a tenth of a second of silence, in seconds.
std::vector<double> Beginnings(const Stereo& sound) {
    std::vector<double> beginnings;
    size_t quiet = SampleRate;
    for (size_t i = 0; i < sound.Frames(); i++) {
        bool isQuiet = std::abs(sound.left[i]) < 0.01f;
        if (!isQuiet && quiet > SampleRate / 10) beginnings.push_back(double(i) / SampleRate);
        quiet = isQuiet ? quiet + 1 : 0;
    }
    return beginnings;
}

TEST(Recipe, ScorePlaysItsSignsWhenTheyStand) {
    // Two bars of two seconds; the pattern of one bar is played twice.
    auto sound = Render(R"({"tempo": 120, "looseness": 0, "loop": false, "room": {"volume": -90}, "form": ["a"],
        "players": {"drum": {"room": 0}},
        "sections": {"a": {"chords": "C | F", "parts": {"drum": "x . x x? | "}}}})");
    using testing::DoubleNear;
    EXPECT_THAT(Beginnings(sound),
                testing::ElementsAre(DoubleNear(0, 0.01), DoubleNear(1, 0.01), DoubleNear(1.5, 0.01),
                                     DoubleNear(2, 0.01), DoubleNear(3, 0.01), DoubleNear(3.5, 0.01)));
}

TEST(Recipe, LoopHasNoSeam) {
    for (const char* text : {
             // Notes that are held over the end, in a room that rings.
             R"({"tempo": 120, "form": ["a"], "room": {"decay": 1.5, "volume": -3},
                 "players": {"organ": {"room": 1, "touch": 1.3}},
                 "sections": {"a": {"chords": "C", "parts": {"organ": "c3 e3 g3 c4"}}}})",
             // An effect that never ends by itself.
             R"({"loop": true, "length": 2, "layers": [{"pitch": 150, "envelope": {"sustain": 1}}]})",
         }) {
        auto sound = Render(text);
        ASSERT_EQ(sound.Frames(), 2u * SampleRate);
        auto at = [&](size_t i) { return sound.left[i % sound.Frames()]; };
        auto jump = [&](size_t i) { return std::abs(at(i + 1) - at(i)); };
        float steepest = 0;
        for (size_t i = 0; i + 1 < sound.Frames(); i++) steepest = std::max(steepest, jump(i));
        EXPECT_LE(jump(sound.Frames() - 1), steepest) << text;

        // And it is as loud before the seam as behind it.
        auto power = [&](size_t from) {
            float sum = 0;
            for (size_t i = from; i < from + SampleRate / 50; i++) sum += at(i) * at(i);
            return sum;
        };
        EXPECT_NEAR(power(sound.Frames() - SampleRate / 50) / power(0), 1, 0.5) << text;
    }
}

TEST(Recipe, ComesOutAsLoudAsAskedAndNeverClips) {
    for (float loudness : {-30.0f, -20.0f, -10.0f}) {
        auto sound =
            Render(R"({"layers": [{"pitch": 700, "envelope": {"hold": 0.3}}, {"wave": "noise"}], "loudness": )" +
                   std::to_string(loudness) + "}");
        EXPECT_NEAR(Loudness(sound, false), loudness, 1);
        EXPECT_LT(std::abs(*std::max_element(sound.left.begin(), sound.left.end())), 0.95f);
    }
}

TEST(Recipe, SoundsBeginAtOnce) {
    auto sound = Render(R"({"layers": [{"pitch": 700, "start": 0.06, "envelope": {"attack": 0.001, "hold": 0.2}}]})");
    EXPECT_GT(*std::max_element(sound.left.begin(), sound.left.begin() + SampleRate / 200), 0.05f);
}

TEST(Recipe, MusicTellsWhereItsSectionsBegin) {
    auto sound = Render(R"({"tempo": 120, "form": ["a", "b", "a"], "players": {"drum": {}},
        "sections": {"a": {"chords": "C", "parts": {"drum": "x"}}, "b": {"chords": "F | C"}}})");
    ASSERT_EQ(sound.parts.size(), 3u);
    EXPECT_EQ(sound.parts[0], 0u);
    EXPECT_NEAR(double(sound.parts[1]) / SampleRate, 2, 0.05);
    EXPECT_NEAR(double(sound.parts[2]) / SampleRate, 6, 0.05);
}

// The share of a sound's power that lies above a frequency.
float Brightness(float hertz, const Stereo& sound) {
    StateFilter filter;
    filter.Set(hertz, 0.7f, SampleRate);
    float high = 0, all = 0;
    for (float sample : sound.left) {
        float above = filter.HighPass(sample);
        high += above * above;
        all += sample * sample;
    }
    return high / all;
}

TEST(Recipe, ThroatsSayVowels) {
    auto say = [](const std::string& words) {
        return Render(R"({"voice": [{"pitch": [130], "breath": -60, )" + words + "}]}");
    };
    EXPECT_GT(Brightness(1500, say(R"("vowel": "i")")), 2 * Brightness(1500, say(R"("vowel": "u")")));
    // The same one from a fairy and from a giant.
    EXPECT_GT(Brightness(3000, say(R"("vowel": "a", "size": 0.7)")),
              2 * Brightness(3000, say(R"("vowel": "a", "size": 1.4)")));
}

TEST(Recipe, RendersTheSameEveryTime) {
    const char* text = R"({"layers": [{"wave": "noise", "scatter": {"count": 5, "over": 0.3, "pitch": 3}}]})";
    EXPECT_EQ(Render(text).left, Render(text).left);
}

TEST(Recipe, NonsenseIsRefusedWithAWordOnThePlace) {
    struct Case {
        const char *text, *word;
    };
    for (auto [text, word] :
         {Case{R"({"layers": [{"wvae": "sine"}]})", "layer 1: unknown field 'wvae'"},
          Case{R"({"layers": [{"wave": "sinus"}]})", "sinus"},
          Case{R"({"voice": [{"vowel": "y", "pitch": [99]}]})", "'y'"},
          Case{R"({"layers": [{"drum": "gong"}]})", "gong"}, Case{R"({"layers": []})", "no layers"},
          Case{R"({"form": ["a"], "players": {"tuba": {}}})", "tuba"},
          Case{R"({"form": ["a"], "players": {"drum": {}}})", "no section 'a'"},
          Case{R"({"form": ["a"], "players": {"drum": {}}, "sections": {"a": {"chords": "C | | F"}}})",
               "without a chord"},
          Case{R"({"form": ["a"], "sections": {"a": {"chords": "C", "parts": {"organ": "c4"}}}})",
               "nobody plays 'organ'"}}) {
        try {
            Render(text);
            ADD_FAILURE() << text;
        } catch (const std::exception& problem) {
            EXPECT_THAT(problem.what(), testing::HasSubstr(word));
        }
    }
}

}  // namespace
