#pragma once
#include "field/battle/hud/unit_grid.h"
#include "scenes/kit/ui.h"
#include "ui/kit/background.h"

// Pieces that several screens of a battle share.
namespace BattlePieces {

// A row of unit tiles, from the left or from the right.
Made<UiRect> UnitRow(Ui parent, int count, float tileSize, float side, Ref<UnitGrid>& grid);

// A plate of one colour, with the two colours of a side to come.
Ref<Tessaro::Background> PlainPlate(Ui parent, const char* name, float radius);

}  // namespace BattlePieces
