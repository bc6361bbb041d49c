#pragma once
#include "scenes/kit/ui.h"

// How far the forge has got, on the menu: a touch leads to its road. Beside it, now and then, an
// offer of the forge pass.
void AddMenuForgeBar(Ui menu);
