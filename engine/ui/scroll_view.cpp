#include "engine/ui/scroll_view.h"

#include <algorithm>
#include <cmath>

namespace {

// The farther beyond the end, the less the content follows the finger.
float Rubber(float beyond, float window) {
    if (window <= 0) return 0;
    return (1 - 1 / (std::abs(beyond) * 0.55f / window + 1)) * window * (beyond < 0 ? -1 : 1);
}

}  // namespace

// The content's lower left corner, seen from the window's.
Vec2 ScrollView::Corner() const {
    Ref<UiRect> window = Get<UiRect>();
    return Place().ToLocal(content->WorldCorners()[0]).XY() - window->Local().Min();
}

Vec2 ScrollView::Slack() const {
    Vec2 slack = Get<UiRect>()->Size() - content->Size();
    return {std::min(slack.x, 0.f), std::min(slack.y, 0.f)};
}

// Where content ends before the window does, it lies at the left and at the top.
Vec2 ScrollView::Beyond(Vec2 corner) const {
    Vec2 slack = Slack();
    float top = Get<UiRect>()->Size().y - content->Size().y;
    return {isHorizontal ? corner.x - std::clamp(corner.x, slack.x, 0.f) : 0,
            isVertical ? corner.y - (top > 0 ? top : std::clamp(corner.y, slack.y, 0.f)) : 0};
}

void ScrollView::MoveTo(Vec2 corner) {
    Vec2 step = corner - Corner();
    if (!isHorizontal) step.x = 0;
    if (!isVertical) step.y = 0;
    if (step == Vec2{}) return;
    content->SetAnchoredPosition(content->AnchoredPosition() + step);
    onMoved();
}

Vec2 ScrollView::NormalizedPosition() const {
    Vec2 slack = Slack(), corner = Corner();
    return {slack.x < 0 ? corner.x / slack.x : 0, slack.y < 0 ? corner.y / slack.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    Vec2 slack = Slack();
    velocity = {};
    MoveTo({slack.x * position.x, slack.y < 0 ? slack.y * position.y : Corner().y});
}

void ScrollView::Lead(Vec2 anchoredPosition) {
    if (isHeld) return;
    velocity = {};
    content->SetAnchoredPosition(anchoredPosition);
}

// Whoever stops what he has thrown wants to look at it. The wheel only brings things nearer, and a click then means
// what is there.
bool ScrollView::OnTouched() {
    constexpr float visibly = 150;
    const bool isCaught = isThrown && velocity.Length() > visibly;
    if (!isHeld) velocity = {};
    return isCaught;
}

void ScrollView::OnDragBegun(const PointerTouch& touch) {
    if (!followsTouch) return;
    isHeld = isThrown = true;
    heldCorner = Corner();
    heldAt = touch.position;
    velocity = {};
    onHeld();
}

void ScrollView::OnDragged(const PointerTouch& touch) {
    if (!isHeld || !followsTouch) return;
    Vec2 finger = Place().ToLocal(touch.position).XY();
    Vec2 moved = finger - Place().ToLocal(touch.position - touch.moved).XY();
    Vec2 corner = heldCorner + finger - Place().ToLocal(heldAt).XY(), beyond = Beyond(corner);
    Vec2 window = Get<UiRect>()->Size();
    Vec2 held = corner - beyond;
    if (isElastic) held += Vec2{Rubber(beyond.x, window.x), Rubber(beyond.y, window.y)};
    MoveTo(held);
    // The speed of the last moment, in which a slow screen shows one frame and a quick one many.
    if (!isHorizontal) moved.x = 0;
    if (!isVertical) moved.y = 0;
    const float delta = Time::UnscaledDelta();
    if (delta > 0) velocity = LerpUnclamped(velocity, moved / delta, 1 - std::pow(0.6f, delta * 60));
}

void ScrollView::OnDragEnded(const PointerTouch&) {
    if (!isHeld) return;
    isHeld = false;
    onLetGo();
}

void ScrollView::OnWheel(float steps) {
    if (!followsTouch || isHeld) return;
    isThrown = false;
    velocity += isVertical ? Vec2{0, -steps * 900} : Vec2{steps * 900, 0};
}

void ScrollView::OnLateFrame() {
    if (isHeld || !content) return;
    float delta = Time::UnscaledDelta();
    Vec2 corner = Corner(), beyond = Beyond(corner);
    // What is only rounded beyond the end rests there, and goes wherever the wheel sends it.
    if (beyond.Length() > 0.01f) {
        // Back to the end, most of the way within a fifth of a second.
        float rest = isElastic ? std::exp(-12 * delta) : 0;
        velocity = {};
        MoveTo(corner - beyond * (beyond.Length() < 0.5f ? 1 : 1 - rest));
    } else if (velocity != Vec2{}) {
        velocity *= hasInertia ? std::pow(deceleration, delta) : 0;
        if (velocity.Length() < 1) velocity = {};
        MoveTo(corner + velocity * delta);
    }
}
