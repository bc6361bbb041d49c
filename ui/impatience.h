#pragma once
#include <functional>

#include "engine/object/component.h"

// A tap hurries what is only to be looked at: how the castles roll in, how a battle ends, what it has brought. All
// stays the same, it just runs faster until there is something to do again.
class Impatience : public Component {
public:
    std::function<bool()> isOnlyShowing;
    float hurriedScale = 7;
    bool bringsButtons = false;  // maybe under the hand: the second half of a double click isn't meant for them

    void OnFrame() override;
    void OnDisabled() override { Calm(); }
    // What comes next takes its time again, until another tap.
    void Calm();

private:
    bool isHurrying = false;
};
