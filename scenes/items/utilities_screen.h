#pragma once
#include "scenes/kit/ui.h"

// The menu's screen of wheels and helper items. The castle is seen to its left.
void AddUtilitiesScreen(Ui layer);
