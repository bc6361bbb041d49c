#pragma once
#include "ui/panel.h"

// The menu's screen of helper items and wheels.
class UtilitiesPanel : public UIPanel::Panel {};
