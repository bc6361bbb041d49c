#pragma once
#include "home/shell/top_bar_panel.h"
#include "home/shell/top_bar_panel_iap.h"
#include "scenes/kit/ui.h"

// The bar along the top of the menu with a layout for each screen, the shop's own bar, and
// the rewards that fly to them.
void AddTopBars(Ui layer, Ui shopLayer);
