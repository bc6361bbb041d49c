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

std::string FormatNumber::Share(int part, int whole) { return Format(part) + "/" + Format(whole); }

std::string FormatNumber::Decimal(float number, std::string_view form) {
    std::string text = FormatValue(number).Text(form);
    if (const size_t point = text.find('.'); point != text.npos) text.replace(point, 1, Word("number_point"));
    return text;
}

std::string FormatNumber::FormatTime(int totalSeconds) {
    return totalSeconds <= 0 ? Word("clock_instant") : TimeLeft(TimeSpan::FromSeconds(totalSeconds));
}

// The two largest units say enough.
std::string FormatNumber::TimeLeft(TimeSpan left) {
    left = std::max(left, TimeSpan());
    const auto days = Word("clock_days"), hours = Word("clock_hours"), minutes = Word("clock_minutes"),
               seconds = Word("clock_seconds");
    if (left.Days() > 0) return ::Format("{0}{1} {2}{3}", left.Days(), days, left.Hours(), hours);
    if (left.Hours() > 0) return ::Format("{0}{1} {2:00}{3}", left.Hours(), hours, left.Minutes(), minutes);
    if (left.Minutes() > 0) return ::Format("{0}{1} {2:00}{3}", left.Minutes(), minutes, left.Seconds(), seconds);
    return ::Format("{0}{1}", left.Seconds(), seconds);
}
