#pragma once
#include "engine/object/component.h"
#include "engine/sound/voice.h"

// A voice that belongs to a scene object: it falls silent when the object goes or sleeps.
class SoundSource : public Component {
public:
    Voice voice;

    void OnDisabled() override { voice.Stop(); }
};
