#pragma once
#include "scenes/kit/ui.h"
#include "ui/kit/background.h"

// The parts of AddRetentionScreens. Layers lie above the menu and below the bar along its top.
void AddQuestsScreen(Ui layer);
void AddProfileScreens(Ui layer, Ui windows);
void AddStreakWindows(Ui windows, Ref<SceneObject> controllers);

namespace HubPieces {

constexpr Color night = Color::Hex(0x29315F);

// A whole screen with rays that turn slowly behind it.
Made<UiRect> AddScreen(Ui layer, const char* name);

// Its middle, as wide as the narrowest screen: what stands side by side stays together on wide ones.
Made<UiRect> AddMiddle(Ui screen);

template <class Panel>
Ref<Panel> AddPanel(Ui screen) {
    auto panel = screen.Add<Panel>();
    panel->canvasGroup = screen.Add<CanvasGroup>();
    return panel;
}

}  // namespace HubPieces
