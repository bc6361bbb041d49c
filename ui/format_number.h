#pragma once
#include <string>

#include "engine/base/date_time.h"

// Numbers and times as the player reads them.
namespace FormatNumber {

std::string Format(int number);            // 12,345 or 12.345
std::string FormatTime(int totalSeconds);  // "2h 0m 5s", "45s", or "Instant"

}  // namespace FormatNumber

namespace FormatTimeLeft {

std::string FormatTimeLeftDHM(TimeSpan timeLeft);  // "1d 05h 07m"

}  // namespace FormatTimeLeft
