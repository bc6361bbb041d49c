#pragma once
#include "ui/panel.h"

// The best players of all.
class GlobalLeaderboardPanel : public UIPanel::Panel {};
