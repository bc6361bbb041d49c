#pragma once
#include "home/shell/settings_panel.h"
#include "scenes/kit/ui.h"

class GameController;

// The settings with their window of languages, a panel on the canvas of the game scene.
Ref<SettingsPanel> AddSettings(Ui canvas, Ref<GameController> game);
