#include "home/shell/agenda.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/ui/reach.h"
#include "home/progression/menu_panel.h"
#include "home/shell/top_bar_panel.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/impatience.h"
#include "ui/panel_controller.h"

namespace {

constexpr double secondsOfRest = 4;

bool IsTeaching() {
    auto lessons = TutorialController::Instance();
    if (lessons) lessons->OnFrame();  // looks again, now that nothing is guarded
    return lessons && lessons->IsPointingOut();
}

}  // namespace

// The turns.

Agenda::Turn::Turn(Due due) : agenda(Instance()), due(due) {
    if (agenda) agenda->line.push_back(this);
}

Agenda::Turn::~Turn() {
    if (!agenda) return;
    std::erase(agenda->line, this);
    if (agenda->current == this) agenda->current = nullptr;
}

Routine Agenda::Turn::Come() const {
    co_await Until([this] { return !agenda || agenda->current == this; });
}

void Agenda::Turn::KeepTouches() {
    keepsTouches = true;
    if (agenda) agenda->GuardMenu();
}

// Whose turn it is.

void Agenda::OnInitialized() {
    if (auto lessons = TutorialController::Instance())
        lessons->hasToWait = [agenda = Ref(this)] { return agenda && agenda->IsBusy(); };
    Object()->Add<Impatience>()->isOnlyShowing = [this] { return current && current->keepsTouches && IsMenuFree(); };
}

bool Agenda::IsMenuNewest() {
    auto menu = PanelController::Find<MenuPanel>();
    return menu && PanelController::Instance()->Newest() == menu;
}

// What keeps touches away here is no window.
bool Agenda::IsMenuFree() const {
    auto menu = PanelController::Find<MenuPanel>();
    if (!menu || !menu->isOpen || !menu->Object()->IsActiveInHierarchy() || !IsMenuNewest()) return false;
    auto ground = areTouchesHeld ? PanelController::Instance()->blockerObject : Ref<SceneObject>(menu->Object());
    return !IsCovered(*ground);
}

bool Agenda::IsAwaited(bool (*isMeant)(const Turn&)) const {
    return std::ranges::any_of(line, [=](const Turn* turn) { return isMeant(*turn); });
}

bool Agenda::IsBusy() const {
    return current || (IsAwaited([](const Turn& turn) { return turn.due < Due::Lesson; }) && IsMenuFree());
}

// An offer never comes under a finger that is on its way to something: it is there before the menu can be touched, or
// waits until that has been at rest for a while.
Agenda::Turn* Agenda::Next() const {
    const bool isAtRest = !wasLit || Time::UnscaledNow() - atRestSince >= secondsOfRest;
    const auto next = std::ranges::min_element(line, {}, &Turn::due);
    if (next == line.end() || ((*next)->due > Due::Lesson && (IsTeaching() || !isAtRest))) return nullptr;
    return *next;
}

void Agenda::OnFrame() {
    const bool isFree = IsMenuFree();
    if (!current) GuardMenu();  // no longer: it would hide from a lesson what that is about
    if (!current && isFree) current = Next();
    GuardMenu();
    const bool isLit = isFree && !areTouchesHeld;
    if (!isLit || !wasLit || Input::IsPressed()) atRestSince = Time::UnscaledNow();
    wasLit = isLit;
}

// Whatever is on: what comes next may cover the menu at once.
void Agenda::GuardMenu() {
    const auto keepsTouches = [](const Turn& turn) { return turn.keepsTouches; };
    HoldTouches((current && current->keepsTouches) || (IsMenuNewest() && IsAwaited(keepsTouches)));
}

void Agenda::HoldTouches(bool areHeld) {
    if (std::exchange(areTouchesHeld, areHeld) == areHeld) return;
    if (auto panels = PanelController::Instance()) panels->ToggleBlockerObject(areHeld);
    // Nor does the way into the shop lead away from what is being paid.
    if (auto bar = PanelController::Find<TopBarPanel>()) bar->canvasGroup->isInteractable = !areHeld;
    if (auto menu = PanelController::Find<MenuPanel>()) menu->ToggleBattleButtonInteractable(!areHeld);
}
