#pragma once
#include "engine/object/event.h"
#include "engine/sound/sound_mixer.h"

// Where the sounds of the game come out. As long as it is off, as in tests and fast runs,
// they are silent and run with the frames of the game: each ends when it would.
class Loudspeaker {
public:
    // Of all voices that have not been given another one.
    static SoundMixer& Mixer();

    // Sounds then run in real time, also while the machine has no sound device.
    static void TurnOn();
    static void TurnOff();

    // The sounds now come out of another device, since the old one was unplugged or a first
    // one was found. Nobody has missed a beat.
    static Event<> onDeviceChanged;

private:
    static void OnFrame();
};
