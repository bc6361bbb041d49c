#pragma once
#include "engine/object/component.h"

// Tells that the unit was tapped.
class ClickableAgent : public Component {
public:
    Event<> OnClicked;
};
