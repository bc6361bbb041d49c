#pragma once
#include "core/mono_singleton.h"

// Ends a battle that the player has left for too long. Away means minimised: looking at another window is fine. The
// battle is booked as lost when the game starts anew.
class AwayFromGameController : public MonoSingleton<AwayFromGameController> {
public:
    float awayTimeLimit = 30;
    bool onlyInGame = true;

    void OnPaused(bool isAway);

protected:
    void OnInitialized() override;

private:
    bool IsInGame() const;

    double awaySince = -1;  // below 0: here
};
