#include "home/progression/arenas/animated_shortcut.h"

#include <algorithm>

#include "engine/math/numbers.h"

void AnimatedShortcut::Init() {
    Get<CanvasGroup>()->opacity = 0;
    Get<UiRect>()->SetAnchoredPosition(HiddenPosition());
    Object()->SetActive(false);
    isShown = false;
}

void AnimatedShortcut::Close() {
    routine.Stop();
    Init();
}

void AnimatedShortcut::MoveTo(bool shown) {
    if (shown == isShown) return;
    isShown = shown;
    if (shown) Object()->SetActive(true);
    routine.Stop();
    routine = Start(Slide());
}

// Who turns back half-way needs half the time.
Routine AnimatedShortcut::Slide() {
    auto rect = Get<UiRect>();
    auto group = Get<CanvasGroup>();
    const Vec2 from = rect->AnchoredPosition(), to = isShown ? Vec2() : HiddenPosition();
    const float opacity = group->opacity, goal = isShown ? 1 : 0;
    const float seconds = std::max(duration * Distance(from, to) / slideDistance, 1e-4f);
    for (float t = Time::Delta() / seconds; t < 1; t += Time::Delta() / seconds) {
        const float eased = t * t * (3 - 2 * t);
        group->opacity = LerpUnclamped(opacity, goal, eased);
        rect->SetAnchoredPosition(LerpUnclamped(from, to, eased));
        co_await NextFrame();
    }
    group->opacity = goal;
    rect->SetAnchoredPosition(to);
    if (!isShown) Object()->SetActive(false);
}
