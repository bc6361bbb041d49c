#pragma once
#include "core/sound_players/sound_controller_secondary.h"
#include "engine/base/class_state.h"
#include "engine/object/component.h"

class CastleDestructionAudioHooks;

// Turns all that breaks in a moment into one or two sounds: a trickle, a rumble or a collapse, and a crack.
class CastleDestructionCrumbleDecider : public Component {
public:
    Ref<CastleDestructionAudioHooks> hooks;       // of the one castle to listen to: its own object, unless set
    bool listenToGlobalEvents = true;             // without hooks, to all castles
    static inline ClassState<bool> enablePrints;  // writes down each decision

    struct Decision {
        SoundTypeSecondary sound;
        int plays;
        float boosted;  // the intensity, with what the pieces add
    };
    // `intensity` is that of an average crumble, from 0 to 1. Pieces that break off make it louder.
    static Decision Decide(float intensity, int splitPieces);

    void OnWoken() override;
    void OnFrame() override;

private:
    void HearCrumble(const std::string& castle, float intensity);
    void HearSplit(const std::string& castle, int pieces, int pixels);
    bool IsMeant(const std::string& castle) const;
    void Listen();
    static void Play(SoundTypeSecondary sound);

    double windowEndTime = 0;  // 0: nothing was heard
    float accumulatedIntensity = 0;
    int accumulatedEvents = 0, accumulatedSplitPieces = 0;
};
