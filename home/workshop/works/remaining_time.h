#pragma once
#include <string>

#include "engine/base/date_time.h"

// How long somebody is still at work, on the small clock beside them.
namespace RemainingTime {

std::string Clock(TimeSpan left);  // 01:02:03, and 02:03 within the last hour

}  // namespace RemainingTime
