#pragma once
#include <functional>

// What the player feels in the hand. Nothing, as long as the switch is off or the device
// has nothing that could shake.
class VibrationsController {
public:
    enum class Haptic { LightImpact, SoftImpact, MediumImpact, Success, Error };

    static inline bool useVibration = true;
    static void ToggleVibration(bool toggle) { useVibration = toggle; }

    static void VibrateTiny() { Play(Haptic::LightImpact, false); }
    static void VibrateSoft() { Play(Haptic::SoftImpact, false); }
    static void VibrateMedium() { Play(Haptic::MediumImpact, false); }
    static void VibrateVictory() { Play(Haptic::Success, true); }
    static void VibrateDefeat() { Play(Haptic::Error, true); }

    // Who shakes: the device itself, and the platform that the game runs on.
    static inline std::function<void(Haptic)> device;
    static inline std::function<void(bool isLong)> platform;

private:
    static void Play(Haptic haptic, bool isLong) {
        if (!useVibration) return;
        if (device) device(haptic);
        if (platform) platform(isLong);
    }
};
