// Reading WAV files.
#include "engine/sound/sound_clip.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/log.h"
#include "engine/sound/wav_writer.h"

namespace {

using namespace std::string_literals;

// Two frames in stereo, behind a chunk of odd size that nobody knows.
const std::string wav = "RIFF\x3A\0\0\0WAVE"s + "note\x03\0\0\0abc\0"s +
                        "fmt \x10\0\0\0\x01\0\x02\0\x44\xAC\0\0\x10\xB1\x02\0\x04\0\x10\0"s +
                        "data\x08\0\0\0\0\x40\0\xC0\0\x20\0\0"s;

struct SoundClipTest : testing::Test {
    std::string path = std::filesystem::temp_directory_path() / ("clip-" + std::to_string(getpid()) + ".wav");
    int errors = 0;
    Log::Listener former = Log::Listen([this](Log::Level level, auto) { errors += level == Log::Level::Error; });

    ~SoundClipTest() override {
        Log::Listen(former);
        std::filesystem::remove(path);
    }
    void Write(const std::string& content) { std::ofstream(path, std::ios::binary) << content; }
};

TEST_F(SoundClipTest, ReadsBothChannelsAndSharesThem) {
    Write(wav);
    auto clip = SoundClip::Load(path);
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Frames(), 2);
    EXPECT_EQ(clip->Rate(), 44100);
    EXPECT_EQ(clip->At(0).left, 0.5f);
    EXPECT_EQ(clip->At(0).right, -0.5f);
    EXPECT_EQ(clip->At(1).left, 0.25f);
    EXPECT_EQ(SoundClip::Load(path), clip);
    EXPECT_EQ(errors, 0);
}

TEST_F(SoundClipTest, WhatCannotBeReadIsLoggedAndNone) {
    EXPECT_FALSE(SoundClip::Load(path));
    EXPECT_EQ(errors, 1);
    std::string eightBits = wav, noSamples = wav.substr(0, wav.size() - 16);
    eightBits[wav.find("fmt ") + 22] = 8;
    for (const std::string& broken : {"OggS and so on"s, eightBits, noSamples, wav.substr(0, 30)}) {
        errors = 0;
        Write(broken);
        EXPECT_FALSE(SoundClip::Load(path));
        EXPECT_EQ(errors, 1);
    }
}

TEST_F(SoundClipTest, GivesBackWhatWasWrittenAndMarked) {
    WavWriter writer(path, 1000);
    const std::vector<float> tone(200, 0.5f);  // 100 frames
    writer.Mark();
    writer.Write(tone);
    writer.Mark();
    writer.Write(std::vector<float>{-0.25f, 3});
    EXPECT_TRUE(writer.Close());
    auto clip = SoundClip::Load(path);
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Frames(), 101);
    EXPECT_EQ(clip->Parts(), (std::vector{0, 0.1}));
    EXPECT_NEAR(clip->At(99).left, 0.5f, 1e-3);
    EXPECT_NEAR(clip->At(100).left, -0.25f, 1e-3);
    EXPECT_NEAR(clip->At(100).right, 1, 1e-3);  // louder than a file can hold

    WavWriter full("/dev/full", 1000);
    for (int i = 0; i < 100; i++) full.Write(tone);
    EXPECT_FALSE(full.Close());
}

}  // namespace
