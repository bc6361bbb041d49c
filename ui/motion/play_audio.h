#pragma once
#include "core/sound_players/sound_switches.h"
#include "engine/sound/sound_source.h"

// Plays the sound of its object as soon as that appears, unless the player has switched sounds off.
class PlayAudio : public Component {
public:
    void OnStarted() override {
        auto source = Get<SoundSource>();
        if (source && SoundSwitches::IsSoundOn()) source->voice.Play();
    }
};
