#pragma once
#include "ui/panel.h"

// The quests of the day and of the week.
class QuestsPanel : public UIPanel::Panel {};
