#include "ui/kit/background_settings.h"

#include <optional>

#include "engine/base/class_state.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"

namespace Tessaro::BackgroundSettingsProvider {

namespace {

ClassState<std::optional<BackgroundSettings>> cached;

BackgroundSettings Read() {
    constexpr const char* file = "config/background_settings.json";
    auto text = ReadResource(file);
    if (!text) return {};
    auto settings = FromOwnFile<BackgroundSettings>(*text, file);
    const BackgroundSettings usual;
    for (auto maximum : {&BackgroundSettings::outlineMaxThicknessPx, &BackgroundSettings::frameMaxThicknessPx,
                         &BackgroundSettings::highlightMaxHeightPx, &BackgroundSettings::shadowMaxHeightPx,
                         &BackgroundSettings::trapezoidMaxOffsetPx, &BackgroundSettings::trapezoidMaxAngle})
        if (settings.*maximum <= 0) settings.*maximum = usual.*maximum;
    return settings;
}

}  // namespace

const BackgroundSettings& Settings() {
    if (!*cached) *cached = Read();
    return **cached;
}

void InvalidateCache() { cached->reset(); }

}  // namespace Tessaro::BackgroundSettingsProvider
