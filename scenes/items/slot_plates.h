#pragma once
#include "field/battle/items/helper_items_controller.h"
#include "scenes/kit/ui.h"

// Two small plates on each side of the battle's screen, for the items of the two castles.
void AddSlotPlates(Ui hud, HelperItemsController& items);
