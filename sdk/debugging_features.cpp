/*
 * Carries wishes across a restart by way of the device's preferences: two methods write them in
 * one run, and Run takes them up in the next.
 */
#include "sdk/debugging_features.h"

#include "engine/base/log.h"
#include "engine/data/preferences.h"
#include "sdk/desktop_implementation.h"

namespace Mistvale {
namespace {

constexpr const char *mistIdKey = "Debug.MistId", *clearKey = "Debug.ClearData";

}  // namespace

void DebuggingFeatures::DebugIaaTracking(const std::string& mistId) {
    Log::Info("[DebuggingFeatures] DebugIaaTracking: Restart the game to debug IAA Tracking.");
    Preferences::Device().SetString(mistIdKey, mistId);
}

void DebuggingFeatures::ClearData() {
    Log::Info("[DebuggingFeatures] ClearData");
    Preferences::Device().SetInt(clearKey, 1);
}

void DebuggingFeatures::Run() {
    Preferences& device = Preferences::Device();
    *DebuggingMistId = device.GetString(mistIdKey);
    // Deleted right after reading, so that the id counts for this start alone.
    device.Delete(mistIdKey);
    if (device.GetInt(clearKey) != 1) return;
    // This empties the device's preferences, the clear key among them, so the wish needs no
    // deletion of its own. The id read above stays in memory.
    Impl::DesktopImplementation::ForgetPlayer();
    Log::Info("[DebuggingFeatures] RunClearData: data cleared.");
}

}  // namespace Mistvale
