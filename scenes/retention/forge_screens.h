#pragma once
#include "scenes/kit/ui.h"

// The forge as an endless road, the news that the pass's chest is full, and the flights of
// experience.
void AddForgeScreens(Ui layer, Ui flights);
