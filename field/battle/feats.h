#pragma once
#include <string>

#include "engine/object/event.h"

// What is worth counting in a battle, for the quests and whoever else keeps count.
struct Feats {
    static inline Event<const std::string&> onShotMade;  // by the player's unit of this card
    static inline Event<> onDirectHit, onUnitDefeated, onProjectileDuplicated, onPowerUpTaken;
    static inline Event<> onCastleDestroyed, onAllUnitsDefeated;  // how the player has won
};
