#pragma once
#include <utility>

#include "engine/base/class_state.h"
#include "engine/input/input.h"
#include "engine/object/component.h"

// What fingers and the mouse do to the user interface. Here alone it is decided what is a tap and what is a drag.

struct PointerTouch {
    Vec2 position;  // on the screen, in pixels
    Vec2 moved;     // since the last frame
    Ref<SceneObject> target;
};

// A broad thumb is often felt as two fingers: whoever hears of them heeds one at a time. A copy is free.
class InHand {
public:
    InHand() = default;
    InHand(const InHand&) {}
    InHand& operator=(const InHand&) { return *this; }

    bool Take() { return !std::exchange(isTaken, true); }
    void LetGo() { isTaken = false; }

private:
    bool isTaken = false;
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

private:
    friend class Pointer;
    InHand hand;
};

// The first one upwards that wants to hear of drags gets them: a list scrolls although the
// finger landed on one of its buttons.
class HearsDrags {
public:
    virtual ~HearsDrags() = default;
    // A finger comes down, and may begin a drag. True if it has caught something that flew by: then it means nothing
    // that lies there.
    virtual bool OnTouched() { return false; }
    virtual void OnDragBegun(const PointerTouch&) {}
    virtual void OnDragged(const PointerTouch&) {}
    virtual void OnDragEnded(const PointerTouch&) {}
    virtual void OnWheel(float /*steps*/) {}

private:
    friend class Pointer;
    InHand hand;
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

    // Of the last touch: how far it has been from where it came down, in units of the reference screen, and whether
    // nothing of the interface lay there.
    float Strayed() const { return strayed; }
    bool IsInWorld() const { return isInWorld; }

    // The topmost element that catches touches at this point of the screen.
    static Ref<SceneObject> TopmostAt(Vec2 position);

    // A press that follows a click sooner than this is the second half of a double click, whichever finger it is: a
    // screen tells each touch as another one. It is meant for what the first one hit, and not for what has come up
    // there since.
    static constexpr double DoubleClickSeconds = 0.18;
    static void ForgetLastClick() { *lastClick = {}; }
    static Vec2 LastClickAt() { return lastClick->at; }  // in pixels
    // Some hands take longer. Whoever answers a touch beside all buttons, and brings up some that may cost something,
    // keeps the second half away from them.
    static constexpr double SlowDoubleClickSeconds = 0.6;
    static void ExpectSecondTap(Vec2 at) { *lastClick = {nullptr, at, Time::UnscaledNow() + SlowDoubleClickSeconds}; }

private:
    struct Click {
        Ref<HearsPresses> on;
        Vec2 at;
        double doubledUntil = 0;
    };
    static ClassState<Click> lastClick;

    void Press();
    void Move();
    void BeginDrag();
    void Release(bool isClick);
    bool IsDoubleClick() const;
    template <class Hearer>
    static Ref<Hearer> HearerAbove(Ref<SceneObject> target);

    PointerTouch touch;
    Ref<SceneObject> over;
    Ref<HearsPresses> hovered, pressed;
    Ref<HearsDrags> dragged;
    Vec2 pressedAt;
    float strayed = 0;
    bool isDown = false, isDragging = false, isInWorld = true;
};
