#pragma once
#include <string>
#include <string_view>

#include "engine/base/date_time.h"

// Numbers and times as the player reads them.
namespace FormatNumber {

std::string Format(int number);                                     // 12,345 or 12.345
std::string Share(int part, int whole);                             // 1,012/3,000
std::string Decimal(float number, std::string_view form = "0.##");  // 1.75 or 1,75; see Format for the forms
std::string FormatTime(int totalSeconds);                           // how long something takes: "45s", or "Instant"
std::string TimeLeft(TimeSpan left);                                // "2d 5h", "3h 07m", "4m 05s", "45s"

}  // namespace FormatNumber
