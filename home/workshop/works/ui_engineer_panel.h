#pragma once
#include "home/workshop/works/engineer_card.h"

// The card of an engineer within another panel.
class UIEngineerPanel : public Component {
public:
    EngineerCard card;  // set by the scene
    int engineerIndex = 0;

    // Below 0 the card stays as it is.
    void SetData(int index);
    void TriggerUpgrade();
    void SetEngineerBackground(int level) const { EngineerCard::Tint(card.engineerBg, level); }
};
