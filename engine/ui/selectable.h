#pragma once
#include "engine/math/color.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

// The base of everything that a finger can use. It shows its state by a tint, which
// multiplies with the colour of its picture.
class Selectable : public Component, public HearsPresses {
public:
    enum class State { Normal, Highlighted, Pressed, Disabled };

    struct Tints {
        Color normal, highlighted{0.96f, 0.96f, 0.96f, 1};
        Color pressed{0.78f, 0.78f, 0.78f, 1}, disabled{0.6f, 0.6f, 0.6f, 0.8f};
        float fadeSeconds = 0.1f;
    };
    Tints tints;
    Ref<Graphic> picture;  // the own one unless another is set

    // The own switch; the groups above may lock the control too.
    bool isInteractable = true;
    bool IsInteractable() const;

    State CurrentState() const;

    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override { isOver = isHeld = false; }
    void OnPointerEntered() override { isOver = true; }
    void OnPointerLeft() override { isOver = false; }
    void OnPressed(const PointerTouch&) override { isHeld = true; }
    void OnReleased(const PointerTouch&) override { isHeld = false; }

protected:
    // Called when the control looks different from now on; the first time at once.
    virtual void ShowState(State state, bool instantly);

private:
    State shown = State::Normal;
    bool isOver = false, isHeld = false;
    bool isNew = false;  // nobody has seen it yet
};
