#pragma once
#include <optional>

#include "engine/object/component.h"

// What fingers and the mouse do to the user interface.

struct PointerTouch {
    Vec2 position;  // on the screen, in pixels
    Vec2 moved;     // since the last frame
    Ref<SceneObject> target;
};

// A touch goes to the topmost element under it, and from there upwards to the first one
// that wants to hear of presses.
class HearsPresses {
public:
    virtual ~HearsPresses() = default;
    virtual void OnPointerEntered() {}
    virtual void OnPointerLeft() {}
    virtual void OnPressed(const PointerTouch&) {}
    virtual void OnReleased(const PointerTouch&) {}
    // Pressed and released on the same element, without a drag in between.
    virtual void OnClicked(const PointerTouch&) {}
};

// The first one upwards that wants to hear of drags gets them: a list scrolls although the
// finger landed on one of its buttons.
class HearsDrags {
public:
    virtual ~HearsDrags() = default;
    virtual void OnDragBegun(const PointerTouch&) {}
    virtual void OnDragged(const PointerTouch&) {}
    virtual void OnDragEnded(const PointerTouch&) {}
    virtual void OnWheel(float /*steps*/) {}
};

// One finger, or the mouse.
class Pointer {
public:
    // Tells where the pointer is in this frame, and whether it touches. Whatever follows
    // from it (enter, press, drag, click) is told to the elements within the call.
    void Update(Vec2 position, bool isDown);
    void Wheel(float steps);
    // The touch ends without a click: the window was left, a system dialogue came.
    void Cancel();

    // The topmost element that catches touches at this point of the screen.
    static Ref<SceneObject> TopmostAt(Vec2 position);

    // A touch that moves farther than this, in units of the reference screen, is a drag.
    static constexpr float DragDistance = 10;
    // A press that follows a click sooner than this is the second half of a double click. It is meant for what the
    // first one hit, and not for what has come up there since.
    static constexpr double DoubleClickSeconds = 0.18;

private:
    void Press();
    void Drag();
    void Release(bool isClick);
    bool IsDoubleClick() const;
    template <class Hearer>
    static Ref<Hearer> HearerAbove(Ref<SceneObject> target);

    PointerTouch touch;
    Ref<SceneObject> over;
    Ref<HearsPresses> hovered, pressed, clicked;
    Ref<HearsDrags> dragged;
    Vec2 pressedAt;
    std::optional<double> clickedTime;
    bool isDown = false, isDragging = false;
};
