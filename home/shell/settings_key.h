#pragma once
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "home/shell/settings_panel.h"
#include "ui/panel_controller.h"
#include "ui/way_out.h"

// Escape leaves the topmost window, like a finger on its way out. Where nothing lies over the menu or
// the battle, it opens the settings.
class SettingsKey : public Component {
public:
    void OnFrame() override {
        if (!Input::IsPressed(Key::Escape)) return;
        if (auto way = WayOut::Nearest()) return way->OnClicked({});
        auto panels = PanelController::Instance();
        if (panels && !Pointer::TopmostAt(Canvas::ScreenSize() / 2)) panels->OpenSinglePanel<SettingsPanel>();
    }
};
