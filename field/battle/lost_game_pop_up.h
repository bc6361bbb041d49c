#pragma once
#include "engine/object/component.h"

// Tells a player who was gone for too long that the battle is lost. The world stands still, and the game begins anew,
// which books the loss.
class LostGamePopUp : public Component {
public:
    float secondsShown = 2;

    // In the first lesson nobody loses this way, and a battle that is decided stays as it is.
    static bool IsBattleAtStake();

    void Restart();
    void OnEnabled() override;
};
