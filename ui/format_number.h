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

// In the units that its place wants: "h mm" gives "3h 07m". The first one takes all that is larger, too. Those with a
// question mark don't begin the text with a zero: "h? m? s" gives "45s".
std::string TimeLeft(TimeSpan left, std::string_view form);

}  // namespace FormatNumber

namespace FormatTimeLeft {

inline std::string FormatTimeLeftDHM(TimeSpan timeLeft) { return FormatNumber::TimeLeft(timeLeft, "d hh mm"); }

}  // namespace FormatTimeLeft
