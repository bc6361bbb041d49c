#pragma once
#include "engine/input/input.h"
#include "home/shell/settings_panel.h"
#include "ui/panel_controller.h"

// Escape opens the settings and closes them again, in the menu and in a battle.
class SettingsKey : public Component {
public:
    void OnFrame() override {
        auto panels = PanelController::Instance();
        if (!panels || !Input::IsPressed(Key::Escape)) return;
        if (auto settings = panels->GetPanel<SettingsPanel>(); settings && settings->isOpen)
            panels->CloseSinglePanel(settings);
        else
            panels->OpenSinglePanel<SettingsPanel>();
    }
};
