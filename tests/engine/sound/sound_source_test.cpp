// Voices of scene objects, on the clock of a game that nobody listens to.
#include "engine/sound/sound_source.h"

#include <gtest/gtest.h>

#include "tests/engine/object/world.h"
#include "tests/engine/sound/sounds.h"

namespace {

struct SoundSourceTest : WorldTest {
    Ref<SceneObject> object = SceneObject::Create("horn");
    Ref<SoundSource> source = object->Add<SoundSource>();
};

TEST_F(SoundSourceTest, EndsWithTheFramesOfTheGameEvenIfItsWorldStandsStill) {
    source->voice.SetClip(Tone(440, 0.5));
    source->voice.Play();
    Time::SetScale(0);
    for (int frame = 0; frame < 24; frame++) Frame::Run(0.02);
    EXPECT_TRUE(source->voice.IsPlaying());
    for (int frame = 0; frame < 2; frame++) Frame::Run(0.02);
    EXPECT_FALSE(source->voice.IsPlaying());
}

TEST_F(SoundSourceTest, FallsSilentWithItsObject) {
    source->voice.SetClip(Tone(440, 50));
    source->voice.Play();
    object->SetActive(false);
    EXPECT_FALSE(source->voice.IsPlaying());

    object->SetActive(true);
    source->voice.Play();
    EXPECT_GT(Loudest(Listen(Loudspeaker::Mixer(), 0.1)), 0.4f);
    Destroy(object);
    Listen(Loudspeaker::Mixer(), 0.02);
    EXPECT_EQ(Loudest(Listen(Loudspeaker::Mixer(), 0.1)), 0);
}

}  // namespace
