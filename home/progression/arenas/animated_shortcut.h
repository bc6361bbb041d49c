#pragma once
#include "engine/ui/canvas_group.h"
#include "engine/ui/controls.h"

// A button that slides in from an edge of the screen while it is of use.
class AnimatedShortcut : public Component {
public:
    float duration = 0.25f, slideDistance = 100;
    bool slideFromLeft = false;

    void Init();
    void Show() { MoveTo(true); }
    void Hide() { MoveTo(false); }
    void Close();
    void SetInteractable(bool on) {
        if (auto button = Get<Button>()) button->isInteractable = on;
    }
    bool IsShown() const { return isShown; }

private:
    Vec2 HiddenPosition() const { return {slideFromLeft ? -slideDistance : slideDistance, 0}; }
    void MoveTo(bool shown);
    Routine Slide();

    RoutineHandle routine;
    bool isShown = false;
};
