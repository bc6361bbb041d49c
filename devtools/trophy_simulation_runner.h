#pragma once
#include <string>

#include "engine/object/component.h"

class ArenaProgressionController;

// Draws opponents and the trophies at stake for players of every arena, as a table for the log: does the way up feel
// right? The player's own progress stays as it is.
class TrophySimulationRunner : public Component {
public:
    int arenasToSimulate = 25, entriesPerArena = 30;
    float winChance = 0.5f;

    void RunTrophySimulation();

private:
    std::string SimulateArena(ArenaProgressionController& player, int arena) const;
};
