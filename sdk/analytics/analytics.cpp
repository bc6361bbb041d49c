#include "sdk/analytics/analytics.h"

#include "engine/base/log.h"

namespace Mistvale {

void Analytics::LogGravityEvent(const std::string& eventName, Properties properties) {
    if (isDebugging) Log::Info("[Analytics] LogEvent " + eventName + " " + Json(std::move(properties)).Text());
}

void Analytics::UpdateGravitySuperProperties(const std::string&, int) {}

void Analytics::LogUserGuide(int step, const std::string& label) {
    LogGravityEvent("UserGuide", {{"step", step}, {"label", label}});
}

void Analytics::LogUtilities(const std::string& utilities, const std::string& type) {
    LogGravityEvent("Utilities", {{"utilities", utilities}, {"type", type}});
}

}  // namespace Mistvale
