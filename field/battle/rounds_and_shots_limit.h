#pragma once
#include "core/mono_singleton.h"

class Label;

// Ends a battle that goes on for too long: it counts the rounds, and may give each unit only a few shots.
class RoundsAndShotsLimit : public MonoSingleton<RoundsAndShotsLimit> {
public:
    bool abActive = false;  // units have a count of shots
    int rounds = 0;         // left
    int startingRounds = 0;

    // Set by the scene.
    Ref<Label> roundsOverText;
    Ref<SceneObject> roundInfo;  // plays its appearance whenever it is switched on
    Ref<Label> roundInfoText;

    // Below 0: as many as the units have shots.
    void SetRounds(int customRounds);
    void ReduceRound();
    void RefreshRoundsInfo();
    int GetCurrentRound() const { return startingRounds - rounds + 1; }
    void TriggerRoundsText();
    void ShowRoundInfo();

protected:
    void OnInitialized() override;
};
