#include "engine/ui/pointer.h"

#include "engine/object/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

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
    if (isDown && isDownNow) Drag();
    if (!isDownNow && isDown) Release(true);
}

bool Pointer::IsDoubleClick() const {
    return clickedTime && Time::UnscaledNow() < *clickedTime + DoubleClickSeconds &&
           Distance(touch.position, pressedAt) < DragDistance * Canvas::PixelsPerUnit();
}

void Pointer::Press() {
    isDown = true;
    isDragging = false;
    touch.target = over;
    pressed = HearerAbove<HearsPresses>(over);
    if (pressed != clicked && IsDoubleClick()) pressed = nullptr;
    pressedAt = touch.position;
    dragged = HearerAbove<HearsDrags>(over);
    if (pressed) pressed->OnPressed(touch);
}

void Pointer::Drag() {
    if (!isDragging) {
        if (!dragged || Distance(touch.position, pressedAt) < DragDistance * Canvas::PixelsPerUnit()) return;
        isDragging = true;
        dragged->OnDragBegun(touch);
    }
    if (dragged) dragged->OnDragged(touch);
}

void Pointer::Release(bool isClick) {
    isDown = false;
    // Each call may destroy whoever would be called next.
    if (isDragging && dragged) dragged->OnDragEnded(touch);
    if (pressed) pressed->OnReleased(touch);
    if (isClick && !isDragging && pressed && pressed == HearerAbove<HearsPresses>(over)) {
        clicked = pressed;
        clickedTime = Time::UnscaledNow();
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
