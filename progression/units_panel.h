#pragma once
#include "ui/panel.h"

// The menu's screen of unit cards.
class UnitsPanel : public UIPanel::Panel {};
