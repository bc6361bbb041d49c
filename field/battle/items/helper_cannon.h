#pragma once
#include "field/battle/items/helper_gun.h"

// Fires a ball of its own at the other castle whenever one of its units fires.
class HelperCannon : public HelperGun {
public:
    void Init(PlayingSide _playingSide, int _level) override;
    void Shoot() override;
};
