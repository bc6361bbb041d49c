#pragma once
#include "scenes/kit/ui.h"

// The forge as a row that ends, which developers open.
void AddForgeRow(Ui layer);
