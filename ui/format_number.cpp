#include "ui/format_number.h"

#include <algorithm>
#include <tuple>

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
    return totalSeconds <= 0 ? Word("clock_instant") : TimeLeft(TimeSpan::FromSeconds(totalSeconds), "h? m? s");
}

std::string FormatNumber::TimeLeft(TimeSpan left, std::string_view form) {
    static constexpr std::tuple<char, int, const char*> units[]{
        {'d', 86400, "clock_days"}, {'h', 3600, "clock_hours"}, {'m', 60, "clock_minutes"}, {'s', 1, "clock_seconds"}};
    auto rest = int64_t(std::max(left, TimeSpan()).TotalSeconds());
    std::string text;
    for (const auto& [letter, seconds, word] : units) {
        const size_t first = form.find(letter), last = form.rfind(letter);
        if (first == form.npos || (text.empty() && rest < seconds && form.substr(last + 1).starts_with('?'))) continue;
        text += text.empty() ? "" : " ";
        text += ::Format(first < last ? "{0:00}{1}" : "{0}{1}", rest / seconds, Word(word));
        rest %= seconds;
    }
    return text;
}
