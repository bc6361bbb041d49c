#pragma once
#include <vector>

#include "engine/draw/renderers.h"

// Gives a castle's wheel the colour of ice.
class WheelFreeze : public Component {
public:
    std::vector<Ref<SpriteRenderer>> sprites;

    void Freeze(Color freezeColor) { Tint(freezeColor); }
    void Unfreeze() { Tint(Color::White()); }

    void OnWoken() override;

private:
    void Tint(Color color);
};
