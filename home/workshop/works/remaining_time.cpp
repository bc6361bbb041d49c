#include "home/workshop/works/remaining_time.h"

#include <algorithm>

#include "engine/base/format.h"

std::string RemainingTime::Clock(TimeSpan left) {
    left = std::max(left, TimeSpan());
    const int hours = int(left.TotalHours());
    if (hours > 0) return Format("{0:D2}:{1:D2}:{2:D2}", hours, left.Minutes(), left.Seconds());
    return Format("{0:D2}:{1:D2}", left.Minutes(), left.Seconds());
}

std::string RemainingTime::Words(TimeSpan left, const std::string& hours, const std::string& minutes,
                                 const std::string& seconds) {
    if (left.TotalHours() >= 1)
        return Format("{0:D2}{3} {1:D2}{4} {2:D2}{5}", int(left.TotalHours()), left.Minutes(), left.Seconds(), hours,
                      minutes, seconds);
    if (left.TotalMinutes() >= 1)
        return Format("{0:D2}{2} {1:D2}{3}", int(left.TotalMinutes()), left.Seconds(), minutes, seconds);
    return Format("{0:D2}{1}", left.Seconds(), seconds);
}
