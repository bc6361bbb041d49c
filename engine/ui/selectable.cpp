#include "engine/ui/selectable.h"

#include "engine/ui/canvas_group.h"

bool Selectable::IsInteractable() const { return isInteractable && CanvasGroup::At(*Object()).isInteractable; }

Selectable::State Selectable::CurrentState() const {
    if (!IsInteractable()) return State::Disabled;
    if (isHeld) return State::Pressed;
    return isOver ? State::Highlighted : State::Normal;
}

void Selectable::OnEnabled() {
    if (!picture) picture = Get<Graphic>();
    shown = CurrentState();
    ShowState(shown, true);
}

void Selectable::OnFrame() {
    State now = CurrentState();
    if (now == shown) return;
    shown = now;
    ShowState(now, false);
}

void Selectable::ShowState(State state, bool instantly) {
    if (!picture) return;
    const Color* byState[] = {&tints.normal, &tints.highlighted, &tints.pressed, &tints.disabled};
    picture->FadeTint(*byState[int(state)], instantly ? 0 : tints.fadeSeconds);
}
