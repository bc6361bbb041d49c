#include "engine/sound/sound_device.h"

#include <gtest/gtest.h>

#include <fstream>
#include <thread>

#include "tests/engine/data/player_folder.h"
#include "tests/engine/sound/sounds.h"

namespace {

// One that writes down what others would let be heard.
TEST(SoundDeviceTest, PlaysWhatTheMixerBrings) {
    const PlayerFolder folder;
    std::filesystem::create_directories(folder.path);
    const auto settings = folder.path / "openal.conf", heard = folder.path / "heard.wav";
    std::ofstream(settings) << "drivers = wave\nsample-type = int16\ndither = false\n[wave]\nfile = " << heard.string();
    setenv("ALSOFT_CONF", settings.c_str(), 1);
    SoundMixer mixer;
    Voice voice(mixer);
    voice.SetClip(Tone(440, 10));
    voice.Play();
    {
        SoundDevice device;
        ASSERT_TRUE(device.Open());
        device.Feed(mixer);
        // On a busy machine it may have written silence for long by now.
        const auto enough = std::filesystem::file_size(heard) + 40'000;
        for (int i = 0; i < 1000 && std::filesystem::file_size(heard) < enough; ++i) {
            device.Feed(mixer);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }
    std::ifstream file(heard, std::ios::binary);
    file.seekg(68);  // behind the header
    int16_t sample = 0, loudest = 0;
    while (file.read(reinterpret_cast<char*>(&sample), sizeof(sample))) loudest = std::max(loudest, sample);
    EXPECT_EQ(loudest, 16000);
}

}  // namespace
