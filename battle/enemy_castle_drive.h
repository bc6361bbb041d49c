#pragma once
#include "engine/object/component.h"

// How the enemy's castle drives before its shot: mostly a little way at random, but never too close to the player's
// castle nor too far from it.
class EnemyCastleDrive : public Component {
public:
    bool WantsToMove() const;
    // Rolls off, drives for a while, and comes to rest.
    Routine Move();
    // At once, also in the middle of a move.
    void Stop();

private:
    int ChooseDirection(bool& mayMove) const;
    float ChooseSeconds() const;
    bool CanMove(int direction) const;
    bool HasToStop(int direction) const;
    void Drive(float strength);

    bool isMoving = false;
};
