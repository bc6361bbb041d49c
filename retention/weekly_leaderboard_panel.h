#pragma once
#include "ui/panel.h"

// How the player stands against the rivals of this week.
class WeeklyLeaderboardPanel : public UIPanel::Panel {};
