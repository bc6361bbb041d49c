#pragma once
#include "engine/object/component.h"

namespace Mistvale {

// Tells how long the game has been running: every minute, and once more when it ends.
class DurationReporter : public Component {
public:
    void OnStarted() override;
    void OnFrame() override;

private:
    static constexpr int ReportInterval = 60;  // seconds
    int lastReportTime = 0;
};

}  // namespace Mistvale
