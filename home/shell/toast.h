#pragma once
#include <string>

#include "engine/object/component.h"

class CanvasGroup;
class Label;

// A short message at the lower edge of the screen, which goes by itself. A new one takes the
// place of the old.
class Toast : public Component {
public:
    // Set by the scene.
    Ref<CanvasGroup> group;
    Ref<Label> text;

    void Show(const std::string& message);

private:
    Routine Appear();

    RoutineHandle showing;
};
