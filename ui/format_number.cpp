#include "ui/format_number.h"

#include <algorithm>

#include "core/localization/localization.h"
#include "engine/base/format.h"

namespace {

std::string Word(const char* key) { return Quillon::Distribution::Localization::GetTranslation(key); }

}  // namespace

std::string FormatNumber::Format(int number) {
    const std::string groups = Word("number_groups");
    std::string text;
    for (char letter : ::Format("{0:N0}", number)) letter == ',' ? text += groups : text += letter;
    return text;
}

std::string FormatNumber::FormatTime(int totalSeconds) {
    if (totalSeconds <= 0) return Word("clock_instant");
    std::string text = ::Format("{0}{1}", totalSeconds % 60, Word("clock_seconds"));
    if (totalSeconds >= 60) text = ::Format("{0}{1} {2}", totalSeconds / 60 % 60, Word("clock_minutes"), text);
    if (totalSeconds >= 3600) text = ::Format("{0}{1} {2}", totalSeconds / 3600, Word("clock_hours"), text);
    return text;
}

std::string FormatTimeLeft::FormatTimeLeftDHM(TimeSpan timeLeft) {
    timeLeft = std::max(timeLeft, TimeSpan());
    return ::Format("{0}{1} {2:00}{3} {4:00}{5}", timeLeft.Days(), Word("clock_days"), timeLeft.Hours(),
                    Word("clock_hours"), timeLeft.Minutes(), Word("clock_minutes"));
}
