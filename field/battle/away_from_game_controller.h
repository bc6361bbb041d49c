#pragma once
#include "core/mono_singleton.h"

// Ends a battle that the player has left for too long. Away means minimised: looking at another window is fine.
class AwayFromGameController : public MonoSingleton<AwayFromGameController> {
public:
    Ref<SceneObject> popUpLostGame;  // set by the scene
    float awayTimeLimit = 30;

    void OnPaused(bool isAway);

protected:
    void OnInitialized() override;

private:
    double awaySince = -1;  // below 0: here
};
