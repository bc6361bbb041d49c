#pragma once
#include "scenes/kit/ui.h"

// What the battle's screen says while some shots fly: to tap, and how long a drone still waits.
void AddShotHints(Ui layer);
