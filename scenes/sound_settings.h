#pragma once
#include "engine/sound/sound_pool.h"
#include "engine/ui/controls.h"

// The first panel of the game: music and sounds, on or off, as the player left them. It
// holds what it switches: the music and the clicks of the start.
class SoundSettings : public Component {
public:
    Ref<Toggle> music, sounds;
    Ref<SceneObject> panel;

    void Open();
    void Close();
    void SwitchMusic(bool isOn);
    void SwitchSounds(bool isOn);
    void Click();

    void OnStarted() override;

private:
    Voice player;
    SoundPool clicks{4};
};
