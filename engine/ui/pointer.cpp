#include "engine/ui/pointer.h"

#include <algorithm>

#include "engine/object/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

ClassState<Pointer::Click> Pointer::lastClick;  // not in the header: there clang doesn't know the click's defaults yet

Ref<SceneObject> Pointer::TopmostAt(Vec2 position) {
    auto shown = Canvas::ShownGraphics();
    for (auto it = shown.rbegin(); it != shown.rend(); ++it)
        if (it->group.blocksInput && (!it->clip || it->clip->Contains(position)) && it->graphic->Catches(position))
            return it->graphic->Object();
    return nullptr;
}

template <class Hearer>
Ref<Hearer> Pointer::HearerAbove(Ref<SceneObject> target) {
    return target ? target->GetInParents<Hearer>() : nullptr;
}

void Pointer::Update(Vec2 position, bool isDownNow) {
    touch.moved = position - touch.position;
    touch.position = position;
    over = TopmostAt(position);

    Ref<HearsPresses> hearer = HearerAbove<HearsPresses>(over);
    if (hearer != hovered) {
        if (hovered) hovered->OnPointerLeft();
        hovered = hearer;
        if (hovered) hovered->OnPointerEntered();
    }
    if (isDownNow && !isDown) Press();
    // On a slow screen a quick finger is gone in the same frame in which it moves.
    if (isDown && (isDownNow || touch.moved != Vec2())) Move();
    if (!isDownNow && isDown) Release(true);
}

bool Pointer::IsDoubleClick() const {
    return Time::UnscaledNow() < lastClick->doubledUntil &&
           Distance(touch.position, lastClick->at) <= Touch::SlipDistance * Canvas::PixelsPerUnit();
}

void Pointer::Press() {
    isDown = true;
    isDragging = false;
    strayed = 0;
    isInWorld = !over && !IsDoubleClick();
    touch.target = over;
    pressed = HearerAbove<HearsPresses>(over);
    if (pressed != lastClick->on && IsDoubleClick()) pressed = nullptr;
    pressedAt = touch.position;
    dragged = HearerAbove<HearsDrags>(over);
    if (dragged && dragged->OnTouched()) pressed = nullptr;
    if (pressed && !pressed->hand.Take()) pressed = nullptr;
    if (pressed) pressed->OnPressed(touch);
}

void Pointer::Move() {
    strayed = std::max(strayed, Distance(touch.position, pressedAt) / Canvas::PixelsPerUnit());
    if (!dragged || (!isDragging && strayed < Touch::TapDistance)) return;
    if (!std::exchange(isDragging, true)) BeginDrag();
    if (dragged) dragged->OnDragged(touch);
}

// Where it stopped being a tap, also when a slow screen sees the finger only far beyond.
void Pointer::BeginDrag() {
    if (!dragged->hand.Take()) {
        dragged = nullptr;
        return;
    }
    PointerTouch start = touch;
    const Vec2 way = (touch.position - pressedAt).Normalized();
    start.position = pressedAt + way * Touch::TapDistance * Canvas::PixelsPerUnit();
    dragged->OnDragBegun(start);
}

void Pointer::Release(bool isClick) {
    isDown = false;
    // Each call may destroy whoever would be called next.
    if (dragged && isDragging) {
        dragged->hand.LetGo();
        dragged->OnDragEnded(touch);
    }
    if (pressed) {
        pressed->hand.LetGo();
        pressed->OnReleased(touch);
    }
    if (isClick && !isDragging && pressed && pressed == HearerAbove<HearsPresses>(over)) {
        *lastClick = {pressed, touch.position, Time::UnscaledNow() + DoubleClickSeconds};
        pressed->OnClicked(touch);
    }
    pressed = nullptr;
    dragged = nullptr;
}

void Pointer::Cancel() {
    if (isDown) Release(false);
}

void Pointer::Wheel(float steps) {
    if (Ref<HearsDrags> hearer = HearerAbove<HearsDrags>(over)) hearer->OnWheel(steps);
}
