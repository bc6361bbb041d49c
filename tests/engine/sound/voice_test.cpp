// Voices: when they end, what they change of a sound, and that they never crack.
#include "engine/sound/voice.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <functional>

#include "engine/sound/sound_pool.h"
#include "tests/engine/sound/sounds.h"

namespace {

struct VoiceTest : testing::Test {
    SoundMixer mixer;
    Voice voice{mixer};
};

TEST_F(VoiceTest, EndsOnTimeWhetherHeardOrNot) {
    struct Case {
        float pitch;
        double lasts;
    };
    for (auto [pitch, lasts] : {Case{1, 0.5}, Case{2, 0.25}, Case{0.5, 1}}) {
        voice.SetClip(Tone(440, 0.5, 22050));
        voice.SetPitch(pitch);
        for (bool isHeard : {true, false}) {
            auto pass = [&](double seconds) { isHeard ? void(Listen(mixer, seconds)) : mixer.Skip(seconds); };
            voice.Play();
            pass(lasts - 0.05);
            EXPECT_TRUE(voice.IsPlaying()) << pitch;
            pass(0.1);
            EXPECT_FALSE(voice.IsPlaying()) << pitch;
        }
    }
}

TEST_F(VoiceTest, WithoutClipDoesNotPlay) {
    voice.Play();
    EXPECT_FALSE(voice.IsPlaying());
}

TEST_F(VoiceTest, BeginsWhereItWasSetToAndThenAtTheBeginning) {
    voice.SetClip(Tone(440, 2));
    voice.SetPosition(1.5);
    voice.Play();
    mixer.Skip(0.25);
    EXPECT_NEAR(voice.Position(), 1.75, 1e-6);
    voice.Play();
    EXPECT_EQ(voice.Position(), 0);
    mixer.Skip(0.5);
    voice.Stop();
    voice.Play();
    EXPECT_EQ(voice.Position(), 0);
}

TEST_F(VoiceTest, LoopHasNoSeamAtAnyPitch) {
    voice.SetClip(Tone(100, 0.05));
    voice.SetLooping(true);
    for (float pitch : {1.0f, 0.73f, 1.31f}) {
        voice.SetPitch(pitch);
        voice.Play();
        auto heard = Listen(mixer, 1);
        EXPECT_TRUE(voice.IsPlaying());
        EXPECT_LT(Steepest(heard), 1.05 * Steepest({heard.begin(), heard.begin() + 1000})) << pitch;
        voice.Stop();
        Listen(mixer, 0.02);
    }
}

TEST_F(VoiceTest, StopsAndChangesWithoutACrack) {
    voice.SetClip(Tone(50, 5));
    voice.Play();
    float smooth = Steepest(Listen(mixer, 0.2));
    using Change = void (*)(Voice&);
    for (Change change : {Change([](Voice& v) { v.SetVolume(0.2f); }), Change([](Voice& v) { v.SetVolume(1); }),
                          Change([](Voice& v) { v.Stop(); })}) {
        // Somewhere in the middle of a wave.
        auto before = Listen(mixer, 0.01);
        change(voice);
        auto after = Listen(mixer, 0.1);
        after.insert(after.begin(), before.back());
        EXPECT_LT(Steepest(after), 2 * smooth);
    }
    EXPECT_EQ(Loudest(Listen(mixer, 0.1)), 0);
}

TEST_F(VoiceTest, FiltersCutWhatLiesBeyondTheirCutoff) {
    struct Case {
        float tone;
        SoundFilter lowPass, highPass;
        float least, most;  // of the unfiltered loudness
    };
    SoundFilter off;
    for (auto& test : {Case{3000, {true, 300}, off, 0, 0.02f}, Case{60, {true, 300}, off, 0.95f, 1.05f},
                       Case{300, {true, 300}, off, 0.65f, 0.75f}, Case{200, off, {true, 2000}, 0, 0.02f},
                       Case{9000, off, {true, 2000}, 0.95f, 1.05f}, Case{9000, {false, 300}, {false, 20000}, 1, 1}}) {
        Voice voice(mixer);
        voice.SetClip(Tone(test.tone, 1));
        voice.Play();
        float plain = Loudest(Listen(mixer, 0.3));
        voice.SetLowPass(test.lowPass);
        voice.SetHighPass(test.highPass);
        Listen(mixer, 0.1);
        float filtered = Loudest(Listen(mixer, 0.3)) / plain;
        EXPECT_GE(filtered, test.least) << test.tone;
        EXPECT_LE(filtered, test.most) << test.tone;
        voice.Stop();
        Listen(mixer, 0.02);
    }
}

TEST_F(VoiceTest, FadesOutAndHasItsVolumeAgain) {
    voice.SetClip(Tone(440, 5));
    voice.SetVolume(0.8f);
    voice.Play();
    voice.FadeOut(0.25f);
    mixer.Skip(0.125);
    EXPECT_NEAR(voice.Volume(), 0.4f, 1e-4);
    EXPECT_TRUE(voice.IsPlaying());
    mixer.Skip(0.13);
    EXPECT_FALSE(voice.IsPlaying());
    EXPECT_FLOAT_EQ(voice.Volume(), 0.8f);
    EXPECT_EQ(Loudest(Listen(mixer, 0.05)), 0);

    // The next sound may come while the last one still fades.
    voice.Play();
    voice.FadeOut(0.25f);
    mixer.Skip(0.1);
    voice.Play();
    mixer.Skip(1);
    EXPECT_TRUE(voice.IsPlaying());
    EXPECT_FLOAT_EQ(voice.Volume(), 0.8f);
}

TEST_F(VoiceTest, FadesToAVolumeAndStaysThere) {
    voice.SetClip(Tone(440, 5));
    voice.SetVolume(0);
    voice.Play();
    voice.FadeTo(0.6f, 1);
    mixer.Skip(0.5);
    EXPECT_NEAR(voice.Volume(), 0.3f, 1e-4);
    mixer.Skip(2);
    EXPECT_FLOAT_EQ(voice.Volume(), 0.6f);
    EXPECT_TRUE(voice.IsPlaying());
}

TEST_F(VoiceTest, CopyHasTheSettingsButIsSilent) {
    voice.SetClip(Tone(440, 5));
    voice.SetPitch(1.5f);
    voice.SetLowPass({true, 700});
    voice.Play();
    Voice copy = voice;
    EXPECT_FALSE(copy.IsPlaying());
    EXPECT_EQ(copy.Clip(), voice.Clip());
    EXPECT_EQ(copy.Pitch(), 1.5f);
    EXPECT_EQ(copy.LowPass(), (SoundFilter{true, 700}));
    copy.SetPitch(1);
    EXPECT_EQ(voice.Pitch(), 1.5f);
    EXPECT_TRUE(voice.IsPlaying());
}

TEST_F(VoiceTest, FallsSilentWhenDestroyed) {
    {
        Voice passing(mixer);
        passing.SetClip(Tone(440, 5));
        passing.Play();
        EXPECT_GT(Loudest(Listen(mixer, 0.05)), 0.4f);
    }
    Listen(mixer, 0.01);
    EXPECT_EQ(Loudest(Listen(mixer, 0.05)), 0);
}

TEST_F(VoiceTest, ManyAtOnceNeverClip) {
    SoundPool pool(40, mixer);
    for (int i = 0; i < pool.Size(); i++) {
        pool[i].SetClip(Tone(200, 1));
        pool[i].Play();
    }
    float loudest = Loudest(Listen(mixer, 0.5));
    EXPECT_GT(loudest, 0.9f);
    EXPECT_LE(loudest, 1);
}

// The share of what is heard that is not the tone itself.
double Distortion(const std::vector<float>& heard, double hertz) {
    double sine = 0, cosine = 0, all = 0;
    for (size_t i = 0; i < heard.size(); i++) {
        double turn = 2 * 3.14159265358979 * hertz * double(i) / SoundMixer::Rate;
        sine += heard[i] * std::sin(turn);
        cosine += heard[i] * std::cos(turn);
        all += heard[i] * heard[i];
    }
    return std::sqrt(std::max(0.0, 1 - 2 * (sine * sine + cosine * cosine) / double(heard.size()) / all));
}

TEST_F(VoiceTest, ManyAtOnceAreTurnedDownNotDistorted) {
    SoundPool pool(8, mixer);
    for (int i = 0; i < pool.Size(); i++) {
        pool[i].SetClip(Tone(100, 3));
        pool[i].Play();
    }
    Listen(mixer, 0.02);
    EXPECT_LT(Distortion(Listen(mixer, 0.2), 100), 0.05);
    // What plays on alone is soon as loud as before.
    for (int i = 1; i < pool.Size(); i++) pool[i].Stop();
    Listen(mixer, 1.5);
    EXPECT_GT(Loudest(Listen(mixer, 0.1)), 0.45f);
}

TEST_F(VoiceTest, RecordsAlsoWhatNobodyHears) {
    std::string path = std::filesystem::temp_directory_path() / ("heard-" + std::to_string(getpid()) + ".wav");
    mixer.Record(path);
    voice.SetClip(Tone(440, 0.5));
    voice.Play();
    for (int frame = 0; frame < 60; frame++) mixer.Skip(1 / 60.);
    EXPECT_FALSE(voice.IsPlaying());
    mixer.StopRecording();
    auto recording = SoundClip::Load(path);
    std::filesystem::remove(path);
    ASSERT_TRUE(recording);
    EXPECT_NEAR(recording->Length(), 1, 0.011);
    auto loudest = [&](double from, double to) {
        float most = 0;
        for (double second = from; second < to; second += 1e-4)
            most = std::max(most, recording->At(int64_t(second * SoundMixer::Rate)).left);
        return most;
    };
    EXPECT_GT(loudest(0, 0.45), 0.4f);
    EXPECT_EQ(loudest(0.55, 0.98), 0);
}

TEST_F(VoiceTest, PoolGivesTheFirstIdleVoice) {
    SoundPool pool(3, mixer);
    auto play = [&](double seconds) {
        int index = pool.FindIdle();
        if (index >= 0) {
            pool[index].SetClip(Tone(440, seconds));
            pool[index].Play();
        }
        return index;
    };
    EXPECT_EQ(play(1), 0);
    EXPECT_EQ(play(0.2), 1);
    EXPECT_EQ(play(1), 2);
    EXPECT_EQ(play(1), -1);
    mixer.Skip(0.3);
    EXPECT_EQ(play(1), 1);
    pool.StopAll();
    EXPECT_EQ(play(1), 0);
}

TEST_F(VoiceTest, RestsWithoutACrackAndGoesOnWhereItWas) {
    voice.SetClip(Tone(50, 5));
    voice.Play();
    float smooth = Steepest(Listen(mixer, 0.213));
    const auto restOne = [&](bool isResting) { voice.Rest(isResting); };
    const auto restAll = [&](bool isResting) { mixer.Rest(isResting); };
    for (const std::function<void(bool)>& rest :
         {std::function<void(bool)>(restOne), std::function<void(bool)>(restAll)}) {
        rest(true);
        EXPECT_LT(Steepest(Listen(mixer, 0.05)), 3 * smooth);
        const double place = voice.Position();
        EXPECT_EQ(Loudest(Listen(mixer, 1)), 0);
        mixer.Skip(1);
        EXPECT_EQ(voice.Position(), place);
        rest(false);
        EXPECT_LT(Steepest(Listen(mixer, 0.05)), 3 * smooth);
        EXPECT_GT(Loudest(Listen(mixer, 0.1)), 0.3f);
        EXPECT_GT(voice.Position(), place);
    }
}

}  // namespace
