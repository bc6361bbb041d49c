#pragma once
#include "scenes/kit/ui.h"

// A stopwatch whose hand jumps on with each second, beside a time that runs.
Made<ImageView> AddTickingClock(Ui parent, float size);
