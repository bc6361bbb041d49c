// What a single note sounds like.
#include "tools/synth/note.h"

#include <gtest/gtest.h>

#include <cmath>

#include "tools/synth/harmony.h"

namespace {

// How strongly the sound holds this frequency.
double Strength(const std::vector<float>& sound, double hertz) {
    double cosine = 0, sine = 0, size = double(sound.size());
    for (size_t i = 0; i < sound.size(); i++) {
        double window = 1 - std::cos(2 * M_PI * double(i) / size), turn = 2 * M_PI * hertz * double(i) / SampleRate;
        cosine += window * sound[i] * std::cos(turn);
        sine += window * sound[i] * std::sin(turn);
    }
    return std::hypot(cosine, sine);
}

Mix PlayAlone(const Layer& layer, Note note, double seconds, bool isLoop = false) {
    Mix mix(seconds, isLoop);
    Random random(3);
    Play({{layer}}, note, random, mix);
    return mix;
}

TEST(OneNote, IsInTune) {
    for (Wave wave : {Wave::Sine, Wave::Triangle, Wave::Square, Wave::Saw, Wave::Pluck})
        for (int note : {31, 45, 60, 74, 88}) {
            Layer layer{.wave = wave, .envelope = {.decay = 4}};
            float hertz = HertzOf(note);
            auto sound = PlayAlone(layer, {.hertz = hertz}, 0.7).dry.left;
            int best = 0;
            double strongest = 0;
            for (int cents = -60; cents <= 60; cents += 2)
                if (double strength = Strength(sound, hertz * std::exp2(cents / 1200.0)); strength > strongest)
                    strongest = strength, best = cents;
            EXPECT_LE(std::abs(best), 4) << "wave " << int(wave) << ", note " << note;
        }
}

TEST(OneNote, RingsOnAtTheBeginningOfALoop) {
    Layer layer{.envelope = {.decay = 1}};
    auto loop = PlayAlone(layer, {.at = 0.9, .hertz = 300}, 1, true).dry.left;
    auto open = PlayAlone(layer, {.at = 0.9, .hertz = 300}, 3).dry.left;
    for (size_t i = 0; i < loop.size() / 2; i += 100) EXPECT_FLOAT_EQ(loop[i], open[i + loop.size()]);
}

TEST(OneNote, IsLetGoWithItsGate) {
    Layer layer{.envelope = {.sustain = 0.8f, .release = 0.1f}};
    auto sound = PlayAlone(layer, {.hertz = 300, .gate = 0.5f}, 1).dry.left;
    auto loudest = [&](double from, double to) {
        float most = 0;
        for (size_t i = size_t(from * SampleRate); i < size_t(to * SampleRate); i++)
            most = std::max(most, std::abs(sound[i]));
        return most;
    };
    EXPECT_GT(loudest(0.4, 0.5), 0.5f);
    EXPECT_LT(loudest(0.57, 0.6), 0.02f);
    EXPECT_EQ(loudest(0.61, 1), 0);
}

}  // namespace
