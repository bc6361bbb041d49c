#pragma once
#include "field/battle/items/helper_gun.h"

// Throws goo at the other castle whenever one of its units fires. Whatever touches the goo sets it off.
class HelperGooShooter : public HelperGun {
public:
    void Init(PlayingSide _playingSide, int _level) override;
    void Shoot() override;

private:
    Routine ShootRoutine();
};
