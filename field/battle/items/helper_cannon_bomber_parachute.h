#pragma once
#include "field/battle/items/helper_gun.h"

// Sends a bomb high above the other castle, where it opens its parachute.
class HelperCannonBomberParachute : public HelperGun {
public:
    void Init(PlayingSide _playingSide, int _level) override;
    void Shoot() override;
};
