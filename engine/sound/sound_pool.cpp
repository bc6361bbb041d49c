/*
 * Goes through the voices in order; each call locks the mixer anew, not once for all.
 */
#include "engine/sound/sound_pool.h"

#include <algorithm>

int SoundPool::FindIdle() const {
    auto idle = std::find_if(voices.begin(), voices.end(), [](const Voice& voice) { return !voice.IsPlaying(); });
    return idle == voices.end() ? -1 : int(idle - voices.begin());
}

void SoundPool::StopAll() {
    for (Voice& voice : voices) voice.Stop();
}
