#pragma once

namespace Tessaro {

// The largest sizes a plate may have, for the whole game.
struct BackgroundSettings {
    bool enableDynamicLimitations = true;  // a small rectangle sets limits too
    float outlineMaxThicknessPx = 50, frameMaxThicknessPx = 100;
    float highlightMaxHeightPx = 100, shadowMaxHeightPx = 100;
    float trapezoidMaxOffsetPx = 200, trapezoidMaxAngle = 60;

    static void Fields(auto& field) {
        field("enableDynamicLimitations", &BackgroundSettings::enableDynamicLimitations);
        field("outlineMaxThicknessPx", &BackgroundSettings::outlineMaxThicknessPx);
        field("frameMaxThicknessPx", &BackgroundSettings::frameMaxThicknessPx);
        field("highlightMaxHeightPx", &BackgroundSettings::highlightMaxHeightPx);
        field("shadowMaxHeightPx", &BackgroundSettings::shadowMaxHeightPx);
        field("trapezoidMaxOffsetPx", &BackgroundSettings::trapezoidMaxOffsetPx);
        field("trapezoidMaxAngle", &BackgroundSettings::trapezoidMaxAngle);
    }
};

// Those of config/background_settings.json, or the ones above where there is no such file.
// A maximum that is not above 0 counts as its default.
namespace BackgroundSettingsProvider {

const BackgroundSettings& Settings();
void InvalidateCache();

}  // namespace BackgroundSettingsProvider

}  // namespace Tessaro
