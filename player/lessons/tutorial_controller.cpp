#include "player/lessons/tutorial_controller.h"

#include <cmath>
#include <utility>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/reach.h"
#include "engine/ui/scroll_view.h"
#include "player/catalogue/unit_data.h"
#include "player/catalogue/units_holder.h"
#include "sdk/analytics/analytics.h"
#include "ui/panel_controller.h"

namespace {

constexpr int pastStagedBattles = 4;  // by a developer's wish
constexpr const char* newCardKey = "SecondUnitShown";

// Who leaves in the middle of a lesson goes on behind it.
int StepAfter(int completed) {
    using enum MenuLesson::Step;
    static constexpr struct {
        int first, last, next;
    } lessons[] = {{OpenUnits, LeaveUnits, FightAgain},
                   {FightAgain, SaveWood, SaveWood},
                   {OpenUnitsForIt, EquipNewCard, FirstWildCards},
                   {ChooseCardForThem, WhereWildCardsAre, Over}};
    for (const auto& lesson : lessons)
        if (completed >= lesson.first && completed <= lesson.last) return lesson.next;
    return completed + 1;
}

bool HasCheckpoint(int completed) {
    using enum MenuLesson::Step;
    return completed >= OpenUnits && completed != FirstBlock && completed != NewCard && completed != FirstWildCards;
}

Vec2 Direction(PointerPosition side) {
    static const Vec2 directions[] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
    return directions[int(side)].Normalized();
}

Ref<UIPanel::Panel> NewestWindow() {
    auto panels = PanelController::Instance();
    return panels ? panels->Newest() : nullptr;
}

// Its list was pulled away, or something has opened over it, though the object itself is lifted above that.
bool IsHidden(const SceneObject& object) {
    const auto list = object.GetInParents<ScrollView>();
    if (list && !list->Get<UiRect>()->ContainsWorldPoint(MiddleOf(object))) return true;
    const auto sheet = object.Get<Canvas>();
    const bool isLifted = sheet && std::exchange(sheet->overridesOrder, false);
    const bool isCovered = IsCovered(object);
    if (sheet) sheet->overridesOrder = isLifted;
    return isCovered;
}

void Lift(SceneObject& object, int order) {
    if (object.Get<Canvas>()) return;
    auto lifted = object.Add<Canvas>();
    lifted->overridesOrder = true;
    lifted->order = order;
}

void Lower(SceneObject& object, int order) {
    auto lifted = object.Get<Canvas>();
    if (lifted && lifted->order == order) Destroy(Ref<Component>(lifted));
}

}  // namespace

Ref<SceneObject> TutorialPoint::Target() const {
    if (onlyOver && onlyOver != NewestWindow()) return nullptr;
    if (!nextObject) return objectToExpose;
    const auto window = nextObject->GetInParents<UIPanel::Panel>();
    return window && window->isOpen ? nextObject : objectToExpose;
}

void TutorialController::OnInitialized() {
    if (auto save = SaveController::Instance()) {
        tutorialIndex = save->Load<int>("TutorialIndex", false);
        gameElementTutorialIndex = save->Load<int>("GameElementTutorialIndex", false);
        tutorialDebugIndex = save->Load<int>("TutorialDebugIndex", false, -1);
    }
    if (customTutorialIndex >= 0) tutorialIndex = customTutorialIndex;
    if (disableTutorial) {
        tutorialIndex = 999;
        gameElementTutorialIndex = pastStagedBattles;
    } else if (tutorialIndex > MenuLesson::FirstWildCards && tutorialIndex < MenuLesson::Over) {
        SaveStep(tutorialIndex = MenuLesson::Over);
    }
    // Who has fought the staged battles before there were lessons in the menu needs none.
    if (!AreBattlesStaged() && tutorialIndex == 0) tutorialIndex = MenuLesson::Over;
    SetTutorial();
}

TutorialPoint* TutorialController::Now() {
    bool isThere = tutorialIndex >= 0 && tutorialIndex < int(tutorialPoints.size());
    return isThere ? &tutorialPoints[size_t(tutorialIndex)] : nullptr;
}

void TutorialController::Assign(size_t step, Ref<SceneObject> object) {
    if (step >= tutorialPoints.size()) return;
    Ref<SceneObject>& place = tutorialPoints[step].objectToExpose;
    if (place && place != object) Lower(*place, orderOfPointedOut);
    place = object;
}

void TutorialController::SetTutorial() {
    DisableAllPointers();
    isSilent = false;
    if (IsStaged(StagedBattle::ChoosingUnits) && newCardShowcase) return ShowNewCard();
    TutorialPoint* point = Now();
    shouldBattleButtonBeHidden = point && !point->canEnterGame;
    if (!point) return;
    TriggerTutorialDebugStep(point->debugStepIndex);
    // Whether all others are there, their screen decides.
    if (point->objectToExpose && point->disableObjectAfterUse) point->objectToExpose->SetActive(true);
}

void TutorialController::ClearSteps() {
    for (const TutorialPoint& point : tutorialPoints) {
        if (!point.objectToExpose) continue;
        if (point.disableObjectAfterUse) point.objectToExpose->SetActive(false);
        Lower(*point.objectToExpose, orderOfPointedOut);
    }
}

TutorialPoint* TutorialController::WhatToPointAt() {
    if (customObjectToExpose && customObjectToExpose->IsActiveInHierarchy()) return &customPoint;
    const bool waitsForBattle = IsStaged(StagedBattle::ChoosingUnits);
    return isSilent || waitsForBattle || (hasToWait && hasToWait()) ? nullptr : Now();
}

void TutorialController::OnFrame() {
    const TutorialPoint* point = WhatToPointAt();
    const Ref<SceneObject> target = point ? point->Target() : nullptr;
    const bool isThere = target && target->IsActiveInHierarchy();
    const bool isFree = isThere && !IsHidden(*target);
    const bool isDimmed = tutorialBackground && tutorialBackground->IsActive();
    const bool isPointing = pointedOut || isDimmed || (pointer && pointer->IsActive());  // it may be gone by now
    if (isPointing && (!isFree || pointedOut != target || windowThen != NewestWindow())) Withdraw();
    if (!isFree) return;
    if (!pointedOut) PointOut(*point, target);
    if (point->shouldShowPointer) PointAt(*target, *point);
}

void TutorialController::PointOut(const TutorialPoint& point, const Ref<SceneObject>& target) {
    pointedOut = target;
    windowThen = NewestWindow();
    if (!point.shouldExposeObject) return;
    // Without a background there is nothing to be lifted out of.
    if (tutorialBackground) Lift(*target, orderOfPointedOut);
    Dim(true);
}

void TutorialController::Withdraw() {
    if (pointedOut) Lower(*pointedOut, orderOfPointedOut);
    pointedOut = nullptr;
    Dim(false);
    TriggerTutorialPointer(false);
}

// The player gets a second unit, and goes on to the next battle with it.
void TutorialController::ShowNewCard() {
    if (std::exchange(wasNewCardShown, true)) return;
    auto save = SaveController::Instance();
    // Who has left the battle knows it already.
    if (save && save->Load<bool>(newCardKey, false)) return PointToSecondBattle();
    if (save) save->Save(newCardKey, false, true);
    auto units = UnitsHolder::Instance();
    if (units && units->units.size() > 1) onNewCard(units->units[1]->cardID);
    newCardShowcase->SetActive(true);
    SoundController::Play(SoundType::ChestReward);
    After(2.5, [this] {
        newCardShowcase->SetActive(false);
        PointToSecondBattle();
    });
}

void TutorialController::PointToSecondBattle() {
    ExposeCustomObject(battleButton, PointerPosition::topLeft, 200, 0, {-200, 50});
    TriggerTutorialDebugStep(3);
}

void TutorialController::CompleteTutorial(int index, bool isTimedUpgrading) {
    if (index != tutorialIndex || IsTutorialOver()) return;
    if (index == MenuLesson::FirstLevel && !isTimedUpgrading && !onFirstTraining.IsEmpty() &&
        Ravelok::UnitProgression::GetConfig()->timedUpgrading) {
        DisableAllPointers();
        return onFirstTraining();
    }
    TutorialPoint* point = Now();
    if (HasCheckpoint(index) || !point || point->canSave) SaveStep(StepAfter(index));
    ++tutorialIndex;
    SetTutorial();
}

void TutorialController::DisableTutorial() {
    SaveStep(tutorialIndex = LastTutorialIndex());
    gameElementTutorialIndex = pastStagedBattles;
    if (auto save = SaveController::Instance()) save->Save("GameElementTutorialIndex", false, gameElementTutorialIndex);
    SetTutorial();
}

void TutorialController::CompleteWildcardsOnboardingTutorial() {
    if (tutorialIndex >= MenuLesson::FirstWildCards) SaveStep(tutorialIndex = MenuLesson::Over);
}

void TutorialController::SaveStep(int step) {
    if (auto save = SaveController::Instance()) save->Save("TutorialIndex", false, step);
}

bool TutorialController::GoOnFrom(int battle, int point) {
    if (!IsStaged(battle) || inGameTutorialIndex != point) return false;
    ++inGameTutorialIndex;
    return true;
}

void TutorialController::IncreaseGameElementTutorialIndex() {
    ++gameElementTutorialIndex;
    if (auto save = SaveController::Instance()) save->Save("GameElementTutorialIndex", false, gameElementTutorialIndex);
}

void TutorialController::TriggerTutorialDebugStep(int index) {
    static const char* const labels[] = {"成功弹射1",    "成功弹射2",     "再次进入战斗1", "引导换人",
                                         "引导角色界面", "引导选择卡片",  "引导升级",      "成功升级",
                                         "引导返回",     "再次进入战斗2", "引导移动",      "引导城堡界面"};
    if (tutorialDebugIndex >= index) return;
    ++tutorialDebugIndex;
    if (auto save = SaveController::Instance()) save->Save("TutorialDebugIndex", false, tutorialDebugIndex);
    if (index < 1 || index > int(std::size(labels))) return;
    Mistvale::Analytics::LogUserGuide(labels[index - 1], index);
    Log::Info(std::string("Tutorial:") + labels[index - 1]);
}

void TutorialController::ExposeCustomObject(Ref<SceneObject> objectToExpose, PointerPosition pointerPosition,
                                            float pointerDistance, float delayAmount, Vec2 pointerOffset,
                                            bool canShowPointer) {
    if (!objectToExpose) return;
    Withdraw();
    customObjectToExpose = objectToExpose;
    customPoint = {.objectToExpose = objectToExpose,
                   .pointerPosition = pointerPosition,
                   .pointerDistance = pointerDistance,
                   .pointerOffset = pointerOffset,
                   .shouldShowPointer = canShowPointer && delayAmount <= 0};
    PointOut(customPoint, objectToExpose);
    if (customPoint.shouldShowPointer) PointAt(*objectToExpose, customPoint);
    if (!canShowPointer || delayAmount <= 0) return;
    After(delayAmount, [this, objectToExpose] {
        if (customObjectToExpose == objectToExpose) customPoint.shouldShowPointer = true;
    });
}

void TutorialController::StopExposingCustomObject() {
    if (!customObjectToExpose) return;
    customObjectToExpose = nullptr;
    Withdraw();
}

void TutorialController::DisableAllPointers() {
    Withdraw();
    ClearSteps();
    isSilent = true;
}

void TutorialController::TriggerTutorialPointer(bool trigger) {
    if (pointer) pointer->SetActive(trigger);
}

void TutorialController::Dim(bool dimmed) {
    if (tutorialBackground) tutorialBackground->SetActive(dimmed);
}

// The arrow is drawn pointing down at what lies below it.
void TutorialController::PointAt(SceneObject& target, const TutorialPoint& point) {
    if (!pointer) return;
    const Vec2 away = Direction(point.pointerPosition), unit = Canvas::ScreenSize() / Vec2{2160, 1080};
    const Vec2 at = MiddleOf(target) + away * (point.pointerDistance * unit.x) + point.pointerOffset * unit;
    pointer->transform.SetPosition({at.x, at.y, 0});
    pointer->transform.SetLocalAngle(-std::atan2(away.x, away.y) * 180 / float(M_PI));
    pointer->transform.SetLocalScale({away.x < 0 ? -1.f : 1.f, 1, 1});
    TriggerTutorialPointer(true);
}
