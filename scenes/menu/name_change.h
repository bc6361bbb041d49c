#pragma once
#include "player/career/game_controller.h"
#include "scenes/kit/ui.h"

// The window in which the player chooses a name.
void AddNameChange(Ui canvas, Ref<GameController> game);
