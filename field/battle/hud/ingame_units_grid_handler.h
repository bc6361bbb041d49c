#pragma once
#include "field/battle/hud/unit_grid.h"

// The units of one side at the top of a battle, with a mark on those that have fallen.
using IngameUnitGridItem = UnitTile;
using IngameUnitsGridHandler = UnitGrid;
