#pragma once
#include "core/mono_singleton.h"

// The player's settings for this device. They lie beside the saved game, not in it, and
// take effect at once.
class PauseMenuController : public MonoSingleton<PauseMenuController> {
public:
    bool GetSoundEnabled() const;
    bool GetMusicEnabled() const;
    bool GetVibrationsEnabled() const;
    bool GetNotificationsEnabled() const;
    bool GetPerformanceEnabled() const;

    void ToggleSFX(bool toggle);
    void ToggleMusic(bool toggle);
    void ToggleVibration(bool toggle);
    void ToggleNotifications(bool toggle);
    // Draws less for slow machines.
    void TogglePerformance(bool toggle);

    // Told at the start too; the scene wires up who draws what.
    Wiring<bool> onPerformanceMode;

protected:
    void OnInitialized() override;
};
