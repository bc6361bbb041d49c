#include "ui/pause_menu_controller.h"

#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "core/sound_players/sound_controller_units.h"
#include "ui/vibrations_controller.h"

namespace {

constexpr const char *vibrationKey = "Vibration", *notificationsKey = "Notifications",
                     *performanceKey = "_usingPerformance";

bool IsOn(const char* key, bool absent) { return Preferences::Device().GetInt(key, absent) == 1; }
void Store(const char* key, bool isOn) { Preferences::Device().SetInt(key, isOn); }

}  // namespace

bool PauseMenuController::GetSoundEnabled() const { return SoundSwitches::IsSoundOn(); }
bool PauseMenuController::GetMusicEnabled() const { return SoundSwitches::IsMusicOn(); }
bool PauseMenuController::GetVibrationsEnabled() const { return IsOn(vibrationKey, true); }
bool PauseMenuController::GetNotificationsEnabled() const { return IsOn(notificationsKey, true); }
bool PauseMenuController::GetPerformanceEnabled() const { return IsOn(performanceKey, false); }

void PauseMenuController::OnInitialized() {
    VibrationsController::ToggleVibration(GetVibrationsEnabled());
    onPerformanceMode(GetPerformanceEnabled());
}

void PauseMenuController::ToggleSFX(bool toggle) {
    Store(SoundSwitches::SoundKey, toggle);
    if (auto sounds = SoundController::Instance()) sounds->ToggleSound(toggle);
    if (auto sounds = SoundControllerSecondary::Instance()) sounds->ToggleSound(toggle);
    if (auto voices = SoundControllerUnits::Instance()) voices->ToggleSound(toggle);
}

void PauseMenuController::ToggleMusic(bool toggle) {
    Store(SoundSwitches::MusicKey, toggle);
    if (auto sounds = SoundController::Instance()) sounds->ToggleMusic(toggle);
    if (auto sounds = SoundControllerSecondary::Instance()) sounds->ToggleMusic(toggle);
    if (auto voices = SoundControllerUnits::Instance()) voices->ToggleMusic(toggle);
}

void PauseMenuController::ToggleVibration(bool toggle) {
    Store(vibrationKey, toggle);
    VibrationsController::ToggleVibration(toggle);
}

void PauseMenuController::ToggleNotifications(bool toggle) { Store(notificationsKey, toggle); }

void PauseMenuController::TogglePerformance(bool toggle) {
    Store(performanceKey, toggle);
    onPerformanceMode(toggle);
}
