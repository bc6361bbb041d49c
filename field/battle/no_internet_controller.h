#pragma once
#include "core/mono_singleton.h"

class Label;

// Stops the game while this computer has lost the network. Whoever stays away for too long in a battle loses it.
class NoInternetController : public MonoSingleton<NoInternetController> {
public:
    // Set by the scene.
    Ref<SceneObject> noConnectionUI, popUpLostGame;
    Ref<SceneObject> inGameUI;  // what only a battle shows
    Ref<Label> countdownText;

    float reconnectTimeLimit = 30;
    bool simulateInternetLoss = false;  // for developers
    bool isInternetLost = false;

    void LoseGame();
    // Watches no more until the scene begins anew.
    void Stop();

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    Routine Watch();
    bool IsOnline() const;
    void Freeze();
    void GoOn();

    bool isCountingDown = false;
    float timeRemaining = 0, scaleBefore = 1;
};
