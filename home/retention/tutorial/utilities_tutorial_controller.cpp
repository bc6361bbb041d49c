#include "home/retention/tutorial/utilities_tutorial_controller.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "home/progression/utilities/menu_helper_item.h"
#include "home/progression/utilities/menu_wheels_item.h"
#include "home/progression/utilities/utilities_panel.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/panel_controller.h"

using enum UtilitiesTutorialType;

namespace {

constexpr const char* keys[] = {"ShownOffensive", "ShownDefensive", "ShownWheels"};

}  // namespace

void UtilitiesTutorialController::OnInitialized() {
    auto save = SaveController::Instance();
    if (!save) return;
    for (auto type : {offensive, defensive, wheels}) ShownFlag(type) = save->Load<bool>(keys[int(type)], false);
}

bool& UtilitiesTutorialController::ShownFlag(UtilitiesTutorialType type) {
    return type == offensive ? shownOffensive : type == defensive ? shownDefensive : shownWheels;
}

bool UtilitiesTutorialController::TriggerTutorial(UtilitiesTutorialType type) {
    auto tutorial = TutorialController::Instance();
    if (ShownFlag(type) || !tutorial || tutorial->disableTutorial) return false;
    tempType = type;
    tutorialActive = true;
    tutorial->ExposeCustomObject(utilitiesMenuButton, PointerPosition::right, 190);
    ShownFlag(type) = true;
    if (auto save = SaveController::Instance()) save->Save(keys[int(type)], false, true);
    return true;
}

void UtilitiesTutorialController::TestTutorial() {
    After(2, [this] {
        ShownFlag(testType) = false;
        TriggerTutorial(testType);
    });
}

void UtilitiesTutorialController::OpenedPanel() {
    if (!tutorialActive) return;
    auto tutorial = TutorialController::Instance();
    tutorial->StopExposingCustomObject();
    if (tempType != wheels)
        tutorial->ExposeCustomObject(tempType == offensive ? offensiveButton : defensiveButton, PointerPosition::bottom,
                                     160);
}

// Opening the screen chooses its first tab by itself: that of the wheels.
void UtilitiesTutorialController::OpenedTab(int tabIndex) {
    constexpr int tabs[] = {UtilitiesPanel::offensiveHelperItemTabIndex, UtilitiesPanel::defensiveHelperItemTabIndex,
                            UtilitiesPanel::wheelsTabIndex};
    if (!tutorialActive || tabIndex != tabs[int(tempType)]) return;
    auto tutorial = TutorialController::Instance();
    tutorial->StopExposingCustomObject();
    tutorial->ExposeCustomObject(FirstItem(), PointerPosition::left, 190, 0.15f);
}

// The item was found, or the player has left.
void UtilitiesTutorialController::End() {
    if (!std::exchange(tutorialActive, false)) return;
    TutorialController::Instance()->StopExposingCustomObject();
}

// What the forge has just brought can be had, and is not owned yet.
Ref<SceneObject> UtilitiesTutorialController::FirstItem() const {
    const auto screen = PanelController::Find<UtilitiesPanel>();
    if (!screen) return nullptr;
    std::vector<Ref<UtilityCard>> cards(screen->helperItemCards.begin(), screen->helperItemCards.end());
    if (tempType == wheels) cards.assign(screen->wheelsItemCards.begin(), screen->wheelsItemCards.end());
    std::erase_if(cards, [](const auto& card) { return !card->Object()->IsActive(); });
    const auto isNew = [](const auto& card) { return !card->lockGO->IsActive() && card->lockedGO->IsActive(); };
    const auto found = std::ranges::find_if(cards, isNew);
    if (found != cards.end()) return (*found)->Object();
    return cards.empty() ? nullptr : cards.front()->Object();
}
