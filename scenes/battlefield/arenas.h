#pragma once
#include "field/battlefield/map_controller.h"

// Gives the maps the looks of all arenas, as content/config/arenas_dressing.json describes them.
void AddArenaLooks(MapController& maps);
