#pragma once
#include "core/localization/localization.h"
#include "scenes/kit/ui.h"
#include "ui/kit/background.h"

// The parts of AddRetentionScreens. Layers lie above the menu and below the bar along its top.
void AddQuestsScreen(Ui layer);
void AddProfileScreens(Ui layer, Ui windows);
void AddStreakWindows(Ui windows, Ref<SceneObject> controllers);

namespace HubPieces {

constexpr Color night = Color::Hex(0x29315F);

inline std::string Words(const char* key) { return Quillon::Distribution::Localization::GetTranslation(key); }

// Long texts give way.
inline Ref<Label> Fit(const Ref<Label>& label, float left = 0.5f, float smallest = 20) {
    label->Change([=](TextFormat& f) {
        f.alignment = {left, 0.5f};
        f.smallestSize = smallest;
    });
    return label;
}

// A whole screen with rays that turn slowly behind it.
Made<UiRect> AddScreen(Ui layer, const char* name);

}  // namespace HubPieces
