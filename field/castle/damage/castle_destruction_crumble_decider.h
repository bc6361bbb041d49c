#pragma once
#include "core/sound_players/sound_controller_secondary.h"
#include "engine/object/component.h"

// Turns all that breaks in a moment into one or two sounds: a trickle, a rumble or a collapse, and a crack.
class CastleDestructionCrumbleDecider : public Component {
public:
    struct Decision {
        SoundTypeSecondary sound;
        int plays;
    };
    // `intensity` is that of an average crumble, from 0 to 1. Pieces that break off make it louder.
    static Decision Decide(float intensity, int splitPieces);

    void OnWoken() override;
    void OnFrame() override;

private:
    void HearCrumble(float intensity);
    void HearSplit(int pieces);
    void Listen();
    static void Play(SoundTypeSecondary sound);

    double windowEndTime = 0;  // 0: nothing was heard
    float accumulatedIntensity = 0;
    int accumulatedEvents = 0, accumulatedSplitPieces = 0;
};
