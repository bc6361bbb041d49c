#pragma once
#include "ui/panel.h"

// The player's profile.
class ProfileInfoPanel : public UIPanel::Panel {};
