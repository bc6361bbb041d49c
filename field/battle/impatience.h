#pragma once
#include "engine/object/component.h"

// A tap hurries what is only to be looked at: how the castles roll in, and how the battle ends. The battle stays the
// same, it just runs faster until there is something to do again.
class Impatience : public Component {
public:
    float hurriedScale = 7;

    void OnWoken() override;
    void OnFrame() override;

private:
    bool IsOnlyShowing() const;
    void EndHurry();

    bool isHurrying = false, isOver = false;
};
