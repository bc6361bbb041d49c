#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/math/vector.h"

namespace UIPanel {
class Panel;
}

// On which side of a thing the pointer stands.
enum class PointerPosition { top, topRight, right, bottomRight, bottom, bottomLeft, left, topLeft };

// What the menu teaches, in its order. Save games count these steps.
struct MenuLesson {
    enum Step {
        FirstPaidBattle,  // or a name of one's own
        FirstReward,
        OpenUnits,
        ChooseCard,
        FirstLevel,
        LeaveCard,
        LeaveUnits,
        FightAgain,
        FindOpponent,
        SaveWood,  // for a block
        FirstBlock,
        NewCard,
        OpenUnitsForIt,
        ChooseNewCard,
        EquipNewCard,
        FirstWildCards,
        ChooseCardForThem,
        LevelWithWildCards,
        WhereWildCardsAre,
        Over
    };
};

// The first battles of a new player are staged, and each teaches one thing.
struct StagedBattle {
    enum { Aiming, ChoosingUnits, Driving, Over };
};

// One step of what the menu teaches.
struct TutorialPoint {
    Ref<SceneObject> objectToExpose;
    Ref<SceneObject> nextObject;   // takes over while the window that it belongs to is open
    Ref<UIPanel::Panel> onlyOver;  // rests unless this is the newest window
    PointerPosition pointerPosition = PointerPosition::top;
    float pointerDistance = 0;  // in units of a screen 2160 wide
    Vec2 pointerOffset;
    bool canSave = true;
    bool shouldExposeObject = true;  // lifted out of the dimmed screen
    bool shouldShowPointer = true;
    bool disableObjectAfterUse = false;  // there only for its step
    bool canEnterGame = false;
    int debugStepIndex = 0;  // for the reports; 0 is none

    Ref<SceneObject> Target() const;
};

// How far a new player has got. The first three battles are staged; between them the menu is
// learned step by step, and a step ends only with what it asks for. Whoever points at something
// new does so through here: it is lifted out of the dimmed screen, with an arrow beside it, as long
// as it is on the screen and nothing has opened over it.
class TutorialController : public MonoSingleton<TutorialController> {
public:
    using PointerPosition = ::PointerPosition;
    static constexpr int LastStep = MenuLesson::Over - 1;

    // Set by the scene; all of it may be absent.
    Ref<SceneObject> tutorialBackground, pointer;
    int orderOfPointedOut = 1;                  // on the screen, between the two
    std::vector<TutorialPoint> tutorialPoints;  // by MenuLesson
    Ref<SceneObject> battleButton;
    Ref<SceneObject> newCardShowcase;  // between the first two battles
    int customTutorialIndex = -1;      // a developer's step to begin with
    bool disableTutorial = false;

    int tutorialIndex = 0;             // the step in the menu: a MenuLesson
    int gameElementTutorialIndex = 0;  // the battle that is on, or comes next: a StagedBattle
    int inGameTutorialIndex = 0;       // how far that has got
    int tutorialDebugIndex = -1;       // the last step that was reported
    bool shouldBattleButtonBeHidden = false;
    Ref<SceneObject> customObjectToExpose;

    // There are more urgent things: while this says so, no step is pointed out.
    std::function<bool()> hasToWait;
    Event<const std::string&> onNewCard;  // between the first two battles; its id
    // Where levels take time, who listens here teaches the first of them, and ends its step.
    static inline Event<> onFirstTraining;

    // Points out what the present step asks for.
    void SetTutorial();
    void DisableTutorial();
    void CompleteWildcardsOnboardingTutorial();
    // Counts only while this step is on, so callers may tell several in a row. Where levels take time,
    // the first of them has a lesson of its own, which ends the step.
    void CompleteTutorial(int index, bool isTimedUpgrading = false);
    void IncreaseGameElementTutorialIndex();
    bool AreBattlesStaged() const { return gameElementTutorialIndex < StagedBattle::Over; }
    bool IsStaged(int battle) const { return gameElementTutorialIndex == battle; }
    // False unless this battle has come to this point and no further.
    bool GoOnFrom(int battle, int point);
    // Opponents are easy on whoever hasn't raised a level yet.
    bool IsBeginner() const { return tutorialIndex <= MenuLesson::FirstLevel; }
    // What the staged battles have taught by now. The first lessons have no clock.
    bool CanMove() const { return tutorialIndex > MenuLesson::ChooseCard; }
    bool CanChooseUnit() const { return !IsBeginner() || !IsStaged(StagedBattle::Aiming); }
    bool HasClock() const { return !IsBeginner() || inGameTutorialIndex > 3; }
    bool AreVideosOffered() const { return tutorialIndex > MenuLesson::FightAgain; }
    bool IsTutorialOver() const { return tutorialIndex >= MenuLesson::Over; }
    bool IsTutorialOnEnterSceneOver() const { return tutorialIndex > MenuLesson::EquipNewCard; }
    int LastTutorialIndex() const { return LastStep + 1; }
    void TriggerTutorialDebugStep(int index);

    // The distance is in units of a screen 2160 wide.
    void ExposeCustomObject(Ref<SceneObject> objectToExpose, PointerPosition pointerPosition, float pointerDistance,
                            float delayAmount = 0, Vec2 pointerOffset = {}, bool canShowPointer = true);
    void StopExposingCustomObject();
    bool IsPointingOut() const { return bool(pointedOut); }
    void DisableAllPointers();
    void TriggerTutorialPointer(bool trigger);

    // The cards that steps point at.
    void AssignFirstUpgradeCard(Ref<SceneObject> card) { Assign(MenuLesson::ChooseCard, card); }
    void AssignEquippingCard(Ref<SceneObject> card) { Assign(MenuLesson::ChooseNewCard, card); }
    void AssignWildcardsOnboardingCard(Ref<SceneObject> card) { Assign(MenuLesson::ChooseCardForThem, card); }
    void AssignNewCard(Ref<SceneObject>) {}
    void AssignPlayButton(Ref<SceneObject>) {}

    // First of all, as offers come up where there is no lesson. And again when all has moved, or the picture between
    // two steps would be bright.
    void OnFrame() override;
    static constexpr int LateFrameOrder = 60;  // after layouts
    void OnLateFrame() override { OnFrame(); }

protected:
    void OnInitialized() override;

private:
    void Assign(size_t step, Ref<SceneObject> object);
    TutorialPoint* Now();
    TutorialPoint* WhatToPointAt();
    void SaveStep(int step);
    void ClearSteps();
    void PointOut(const TutorialPoint& point, const Ref<SceneObject>& target);
    void Withdraw();
    void ShowNewCard();
    void PointToSecondBattle();
    void Dim(bool dimmed);
    void PointAt(SceneObject& target, const TutorialPoint& point);

    TutorialPoint customPoint;       // of customObjectToExpose
    Ref<SceneObject> pointedOut;     // lifted out of the screen now
    Ref<UIPanel::Panel> windowThen;  // the last to have opened by then
    bool isSilent = false;           // until the next step
    bool wasNewCardShown = false;
};
