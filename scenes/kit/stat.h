#pragma once
#include "scenes/kit/ui.h"

// Fills a place of about 300 × 84: a picture, and beside it a small name above its value, which is returned.
Ref<Label> AddStat(Ui place, const char* icon, const std::string& name);
