#include "sdk/analytics/duration_reporter.h"

#include "engine/app/application.h"
#include "sdk/analytics/analytics.h"

namespace Mistvale {

void DurationReporter::OnStarted() {
    Application::onQuit.Add(this, [] { Analytics::LogSessionDuration(); });
}

void DurationReporter::OnFrame() {
    const int second = int(Time::UnscaledNow());
    if (second % ReportInterval != 0 || second == lastReportTime) return;
    Analytics::LogPlayTime(lastReportTime = second);
}

}  // namespace Mistvale
