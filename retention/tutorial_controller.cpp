/*
 * Keeps the player's step in the tutorial, and lifts things out of the dimmed screen with an arrow
 * beside them. The steps are loaded once at the start; CompleteTutorial moves the menu step on and
 * saves it, while the staged battles have a counter of their own. ExposeCustomObject remembers one
 * object at a time, and StopExposingCustomObject undoes the lifting through that same reference.
 * Without a SaveController the counters run in memory alone.
 */
#include "retention/tutorial_controller.h"

#include <cmath>

#include "core/save/save_controller.h"
#include "engine/ui/canvas.h"
#include "sdk/publishing/analytics.h"

namespace {

constexpr int aboveAll = 150;

// Who leaves in the middle of a lesson goes on behind it.
int StepAfter(int completed) {
    // Completing 3 stores 7: a restart then skips 4 to 6, though in the running game step 4 comes
    // next.
    if (completed >= 2 && completed <= 6) return 7;
    if (completed >= 7 && completed <= 9) return 9;
    if (completed >= 12 && completed <= 14) return 15;
    if (completed >= 16 && completed <= 18) return 19;
    return completed + 1;
}

// The table follows the order of PointerPosition, clockwise from the top, because the enum value
// is the index. Normalizing keeps diagonals at the same distance as the rest: topRight gives about
// (0.71, 0.71).
Vec2 Direction(PointerPosition side) {
    static const Vec2 directions[] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
    return directions[int(side)].Normalized();
}

}  // namespace

void TutorialController::OnInitialized() {
    if (auto save = SaveController::Instance()) {
        tutorialIndex = save->Load<int>("TutorialIndex", false);
        gameElementTutorialIndex = save->Load<int>("GameElementTutorialIndex", false);
        tutorialDebugIndex = save->Load<int>("TutorialDebugIndex", false, -1);
    }
    // A stored 16, 17 or 18 becomes 19, which counts as over, and is written back.
    if (tutorialIndex > 15 && tutorialIndex <= LastStep) SaveStep(tutorialIndex = LastStep + 1);
    // Nothing in the menu leads from step to step yet. Who has fought the staged battles knows
    // enough to be treated like everybody else.
    if (gameElementTutorialIndex >= 3) tutorialIndex = std::max(tutorialIndex, LastStep + 1);
    DisableAllPointers();
}

void TutorialController::CompleteTutorial(int index, bool) {
    if (index != tutorialIndex || IsTutorialOver()) return;
    SaveStep(StepAfter(index));
    ++tutorialIndex;
}

void TutorialController::SaveStep(int step) {
    if (auto save = SaveController::Instance()) save->Save("TutorialIndex", false, step);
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
    if (index >= 1 && index <= int(std::size(labels))) Mistvale::Analytics::LogUserGuide(index, labels[index - 1]);
}

void TutorialController::ExposeCustomObject(Ref<SceneObject> objectToExpose, PointerPosition pointerPosition,
                                            float pointerDistance, float delayAmount, Vec2 pointerOffset,
                                            bool canShowPointer) {
    if (!objectToExpose) return;
    // Must come before the new object is stored, since it undoes the old one through the same
    // field.
    StopExposingCustomObject();
    customObjectToExpose = objectToExpose;
    // Without a background there is nothing to be lifted out of.
    if (tutorialBackground && !objectToExpose->Get<Canvas>()) {
        auto lifted = objectToExpose->Add<Canvas>();
        lifted->overridesOrder = true;
        lifted->order = aboveAll;
    }
    Dim(true);
    if (!canShowPointer) return;
    if (delayAmount <= 0) return PointAt(*objectToExpose, pointerPosition, pointerDistance, pointerOffset);
    // Looks at the field again when the delay is over: if nothing is exposed by then, no arrow
    // appears.
    After(delayAmount, [=, this] {
        if (customObjectToExpose) PointAt(*customObjectToExpose, pointerPosition, pointerDistance, {});
    });
}

void TutorialController::StopExposingCustomObject() {
    if (!customObjectToExpose) return;
    auto lifted = customObjectToExpose->Get<Canvas>();
    // The order 150 marks a canvas as added here; one that the object had before, with another
    // order, stays.
    if (lifted && lifted->order == aboveAll) Destroy(Ref<Component>(lifted));
    customObjectToExpose = nullptr;
    DisableAllPointers();
}

void TutorialController::DisableAllPointers() {
    Dim(false);
    TriggerTutorialPointer(false);
}

void TutorialController::TriggerTutorialPointer(bool trigger) {
    if (pointer) pointer->SetActive(trigger);
}

void TutorialController::Dim(bool dimmed) {
    if (tutorialBackground) tutorialBackground->SetActive(dimmed);
}

// The arrow is drawn pointing down at what lies below it.
void TutorialController::PointAt(SceneObject& target, PointerPosition side, float distance, Vec2 offset) {
    if (!pointer) return;
    Vec2 away = Direction(side);
    // On a screen 1080 wide the unit is 0.5, so a distance of 200 becomes 100. The offset is added
    // unscaled.
    float unit = Canvas::ScreenSize().x / 2160;
    Vec2 at = target.transform.Position().XY() + away * (distance * unit) + offset;
    pointer->transform.SetPosition({at.x, at.y, 0});
    // Top gives 0 and leaves the arrow as drawn; right gives -90 and bottom -180.
    pointer->transform.SetLocalAngle(-std::atan2(away.x, away.y) * 180 / float(M_PI));
    TriggerTutorialPointer(true);
}
