#pragma once
#include "engine/object/task.h"
#include "home/start/loading_ui.h"

// Starts the game, step by step: the SDK, the save, the experiments, and then the scene of
// the game. When the cloud can't be reached the player may try again; a save that somebody
// has tampered with blocks the way.
class Bootstrap : public Component {
public:
    Ref<LoadingUI> ui;
    int nextSceneBuildIndex = 1;
    Ref<SceneObject> bootButton;           // tries again
    Ref<SceneObject> dataUnsecurityPanel;  // explains why there is no way on

    // For the buttons.
    void BootGame();
    void ClearGameData();
    void RestartGame();
    void Feedback();

    void OnWoken() override;
    void OnStarted() override { BootGame(); }

private:
    Task<> Boot();
    void ShowFailure(Ref<SceneObject> wayOut);
    Routine LoadScene();
    void RequestFeedSubscribe();

    bool isBooting = false, startedLoading = false;
};
