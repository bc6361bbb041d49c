#pragma once
#include <string>

#include "engine/base/date_time.h"

// How long the works on the castle still take, as the player reads it.
namespace RemainingTime {

std::string Clock(TimeSpan left);  // 01:02:03, and 02:03 within the last hour
std::string Words(TimeSpan left, const std::string& hours, const std::string& minutes, const std::string& seconds);

}  // namespace RemainingTime
