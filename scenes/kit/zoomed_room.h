#pragma once
#include "scenes/kit/ui.h"

// Fills its parent. On a screen that is higher than most, everything in it is larger: a row of cards leaves no empty
// wall above and below.
Made<UiRect> AddZoomedRoom(Ui parent);
