#pragma once
#include "core/mono_singleton.h"

// A battle stands still while the player is away, and is lost if he stays away for too long. Away means minimised:
// looking at another window is fine.
class AwayFromGameController : public MonoSingleton<AwayFromGameController> {
public:
    Ref<SceneObject> popUpLostGame;  // set by the scene
    float awayTimeLimit = 30;

    void OnPaused(bool isAway);
    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    void GoOn();

    double awaySince = -1;  // from a battle that can be lost; below 0: from none
    bool isPlayerAway = false;
    float scaleBefore = 1;
};
