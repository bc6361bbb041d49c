#pragma once
#include "ui/panel.h"

// Tells that the forge pass holds as many rewards as it can.
class ForgePassRewardsAlertPanel : public UIPanel::Panel {};
