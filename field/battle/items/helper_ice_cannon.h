#pragma once
#include "field/battle/items/helper_gun.h"

// At the end of its owner's turns it rolls a ball of ice at the foot of the other castle, which slows it.
class HelperIceCannon : public HelperGun {
public:
    int direction = 1;  // 1 shoots to the left

    void Init(PlayingSide _playingSide, int _level) override;
    void OnTurnEnded() override;
    void Shoot() override;
};
