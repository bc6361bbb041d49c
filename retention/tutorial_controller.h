#pragma once
#include "core/mono_singleton.h"
#include "engine/math/vector.h"

// On which side of a thing the pointer stands.
enum class PointerPosition { top, topRight, right, bottomRight, bottom, bottomLeft, left, topLeft };

// How far a new player has got. The first three battles are staged; between them the menu is
// learned step by step, and a step ends only with what it asks for. Whoever points at something
// new does so through here: it is lifted out of the dimmed screen, with an arrow beside it.
class TutorialController : public MonoSingleton<TutorialController> {
public:
    using PointerPosition = ::PointerPosition;
    static constexpr int LastStep = 18;

    // Set by the scene; both may be absent.
    Ref<SceneObject> tutorialBackground, pointer;

    int tutorialIndex = 0;             // the step in the menu
    int gameElementTutorialIndex = 0;  // the staged battle that comes next; from 3 on none
    int inGameTutorialIndex = 0;       // how far the staged battle has got
    int tutorialDebugIndex = -1;       // the last step that was reported
    Ref<SceneObject> customObjectToExpose;

    // Counts only while this step is on, so callers may tell several in a row.
    void CompleteTutorial(int index, bool isTimedUpgrading = false);
    void IncreaseGameElementTutorialIndex();
    bool IsTutorialOver() const { return tutorialIndex > LastStep; }
    bool IsTutorialOnEnterSceneOver() const { return tutorialIndex > 14; }
    int LastTutorialIndex() const { return LastStep + 1; }
    void TriggerTutorialDebugStep(int index);

    // The distance is in units of a screen 2160 wide.
    void ExposeCustomObject(Ref<SceneObject> objectToExpose, PointerPosition pointerPosition, float pointerDistance,
                            float delayAmount = 0, Vec2 pointerOffset = {}, bool canShowPointer = true);
    void StopExposingCustomObject();
    void DisableAllPointers();
    void TriggerTutorialPointer(bool trigger);

    // The cards that steps point at.
    void AssignFirstUpgradeCard(Ref<SceneObject>) {}
    void AssignEquippingCard(Ref<SceneObject>) {}
    void AssignWildcardsOnboardingCard(Ref<SceneObject>) {}
    void AssignNewCard(Ref<SceneObject>) {}

protected:
    void OnInitialized() override;

private:
    void SaveStep(int step);
    void Dim(bool dimmed);
    void PointAt(SceneObject& target, PointerPosition side, float distance, Vec2 offset);
};
