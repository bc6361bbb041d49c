#pragma once
#include "engine/ui/label.h"

// A red dot with a number: so many things wait there. It hides when there are none.
class NotifyDotWithUpgradesHandler : public Component {
public:
    Ref<Label> numberField;  // set by the scene

    void SetData(int amount) {
        Object()->SetActive(amount > 0);
        numberField->SetText(std::to_string(amount));
    }
    // Something new, without a number.
    void ShowSeenDot(bool isShown) {
        Object()->SetActive(isShown);
        numberField->SetText("!");
    }
};
