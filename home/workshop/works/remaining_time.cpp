#include "home/workshop/works/remaining_time.h"

#include <algorithm>

#include "engine/base/format.h"

std::string RemainingTime::Clock(TimeSpan left) {
    left = std::max(left, TimeSpan());
    const int hours = int(left.TotalHours());
    if (hours > 0) return Format("{0:D2}:{1:D2}:{2:D2}", hours, left.Minutes(), left.Seconds());
    return Format("{0:D2}:{1:D2}", left.Minutes(), left.Seconds());
}
