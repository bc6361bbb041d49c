#pragma once
#include <vector>

#include "engine/sound/voice.h"

// A fixed number of voices for sounds that come and go. Who finds none idle does without:
// nobody would hear one sound more.
class SoundPool {
public:
    explicit SoundPool(int size, SoundMixer& mixer = Loudspeaker::Mixer()) : voices(size_t(size), Voice(mixer)) {}

    int Size() const { return int(voices.size()); }
    Voice& operator[](int index) { return voices.at(size_t(index)); }

    // The first voice that does not play, or -1.
    int FindIdle() const;
    void StopAll();

private:
    std::vector<Voice> voices;
};
