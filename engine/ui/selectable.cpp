#include "engine/ui/selectable.h"

#include "engine/ui/canvas_group.h"

bool Selectable::IsInteractable() const { return isInteractable && CanvasGroup::At(*Object()).isInteractable; }

Selectable::State Selectable::CurrentState() const {
    // A window locks what is on it while it comes or goes, which is no reason to turn grey for that moment.
    const CanvasGroup::Effect group = CanvasGroup::At(*Object());
    if (!isInteractable || (!group.isInteractable && group.opacity >= 1)) return State::Disabled;
    if (isHeld) return State::Pressed;
    return isOver ? State::Highlighted : State::Normal;
}

void Selectable::OnEnabled() {
    if (!picture) picture = Get<Graphic>();
    shown = CurrentState();
    ShowState(shown, true);
    isNew = true;
}

void Selectable::OnFrame() {
    // Whoever has shown it may only then have told what it can do.
    const bool instantly = std::exchange(isNew, false);
    State now = CurrentState();
    if (now == shown) return;
    shown = now;
    ShowState(now, instantly);
}

void Selectable::ShowState(State state, bool instantly) {
    if (!picture) return;
    const Color* byState[] = {&tints.normal, &tints.highlighted, &tints.pressed, &tints.disabled};
    picture->FadeTint(*byState[int(state)], instantly ? 0 : tints.fadeSeconds);
}
