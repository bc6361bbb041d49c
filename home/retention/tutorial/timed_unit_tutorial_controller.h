#pragma once
#include "engine/object/component.h"

// The lesson of the first level that takes time: who presses "level up" is shown what starts the
// training, watches it to its end, and only then goes on with the lessons in the menu.
class TimedUnitTutorialController : public Component {
public:
    enum class Progress { Idle, LevelUpShown, Training, Done };

    static inline Ref<TimedUnitTutorialController> Instance;

    // Set by the scene.
    Ref<SceneObject> levelUpElement;  // starts the training, in a window of its own
    Ref<SceneObject> blocker;         // keeps all touches away meanwhile; a tap on it hurries

    Progress progress = Progress::Idle;
    bool tutorialFinished = false;

    void TriggerTutorial();
    void ShowLevelUpButton();
    // The player has paid for a level.
    void OnLevelUpClicked();
    // Nobody has to wait for the first level: once they have seen that it takes time, a tap brings it.
    void HurryTraining();
    void FinishedUpgrading();
    void FinishWithDelay();

    void OnWoken() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    bool CanLevelUp() const;
    static float SecondsOfTraining();

    double watchedSince = 0;
};
