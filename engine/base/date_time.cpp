#include "engine/base/date_time.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/base/format.h"

using namespace std::chrono;

namespace {

constexpr sys_days FirstDay = year(1) / 1 / 1;

year_month_day Calendar(DateTime date) { return FirstDay + days(date.Ticks() / TimeSpan::TicksPerDay); }

// Reads an ISO text from the front.
class Reader {
public:
    explicit Reader(std::string_view text) : all(text), rest(text) {}

    int Number(size_t digits) {
        int value = 0;
        std::string_view part = rest.substr(0, digits);
        auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), value);
        if (part.size() < digits || error != std::errc() || end != part.data() + digits || value < 0) Fail();
        rest.remove_prefix(digits);
        return value;
    }
    // Seven decimals are a tick; more are cut off.
    int64_t Ticks() {
        int64_t ticks = 0;
        for (int64_t unit = TimeSpan::TicksPerSecond / 10; !rest.empty() && std::isdigit(rest[0]); unit /= 10) {
            ticks += (rest[0] - '0') * unit;
            rest.remove_prefix(1);
        }
        return ticks;
    }
    bool Take(std::string_view oneOf) {
        if (rest.empty() || oneOf.find(rest[0]) == oneOf.npos) return false;
        rest.remove_prefix(1);
        return true;
    }
    void Expect(std::string_view oneOf) {
        if (!Take(oneOf)) Fail();
    }
    bool IsAtEnd() const { return rest.empty(); }
    [[noreturn]] void Fail() const { throw std::invalid_argument("Not a date: \"" + std::string(all) + '"'); }

private:
    std::string_view all, rest;
};

}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
    // Whole seconds apart, so that a date's worth of them leaves the decimals exact.
    double whole = std::floor(seconds);
    return TimeSpan(int64_t(whole) * TicksPerSecond + std::llround((seconds - whole) * TicksPerSecond));
}

DateTime::DateTime(int y, int m, int d, int hour, int minute, int second, int millisecond) {
    if (y < 1 || y > 9999 || m < 1 || m > 12 || d < 1 || d > DaysInMonth(y, m) || hour < 0 || hour > 23 || minute < 0 ||
        minute > 59 || second < 0 || second > 59 || millisecond < 0 || millisecond > 999)
        throw std::out_of_range(
            Format("No such date: {0}-{1}-{2} {3}:{4}:{5}.{6}", y, m, d, hour, minute, second, millisecond));
    int64_t dayCount = (sys_days(year(y) / m / d) - FirstDay).count();
    ticks = dayCount * TimeSpan::TicksPerDay + ((hour * 60 + minute) * 60 + second) * TimeSpan::TicksPerSecond +
            millisecond * (TimeSpan::TicksPerSecond / 1000);
}

int DateTime::Year() const { return int(Calendar(*this).year()); }
int DateTime::Month() const { return int(unsigned(Calendar(*this).month())); }
int DateTime::Day() const { return int(unsigned(Calendar(*this).day())); }
int DateTime::DayOfWeek() const { return int(weekday(Calendar(*this)).c_encoding()); }
int DateTime::DayOfYear() const { return (Date() - DateTime(Year(), 1, 1)).Days() + 1; }

int DateTime::DaysInMonth(int y, int m) { return int(unsigned((year(y) / m / last).day())); }

DateTime DateTime::AddMonths(int months) const {
    int count = Year() * 12 + Month() - 1 + months;
    int y = count / 12, m = count % 12 + 1;
    return DateTime(y, m, std::min(Day(), DaysInMonth(y, m))) + TimeOfDay();
}

std::string DateTime::ToIso() const {
    std::string text = Text("yyyy-MM-ddTHH:mm:ss");
    if (int64_t fraction = ticks % TimeSpan::TicksPerSecond) {
        text += Format(".{0:D7}", fraction);
        text.erase(text.find_last_not_of('0') + 1);
    }
    return text;
}

DateTime DateTime::FromIso(std::string_view text) {
    Reader reader(text);
    int y = reader.Number(4);
    reader.Expect("-");
    int m = reader.Number(2);
    reader.Expect("-");
    int d = reader.Number(2);
    if (reader.IsAtEnd()) return DateTime(y, m, d);

    reader.Expect("T ");
    int hour = reader.Number(2);
    reader.Expect(":");
    int minute = reader.Number(2);
    int second = reader.Take(":") ? reader.Number(2) : 0;
    DateTime date(y, m, d, hour, minute, second);
    if (reader.Take(".")) date = date + TimeSpan(reader.Ticks());
    if (!reader.IsAtEnd()) reader.Expect("Z+-");
    return date;
}

std::string DateTime::Text(std::string_view pattern) const {
    const std::pair<std::string_view, std::string> parts[] = {
        {"yyyy", Format("{0:D4}", Year())},      {"MM", Format("{0:D2}", Month())},  {"dd", Format("{0:D2}", Day())},
        {"HH", Format("{0:D2}", Hour())},        {"mm", Format("{0:D2}", Minute())}, {"ss", Format("{0:D2}", Second())},
        {"fff", Format("{0:D3}", Millisecond())}};
    std::string result;
    while (!pattern.empty()) {
        auto part = std::find_if(std::begin(parts), std::end(parts),
                                 [&](auto& candidate) { return pattern.starts_with(candidate.first); });
        bool isPart = part != std::end(parts);
        result += isPart ? part->second : std::string(1, pattern[0]);
        pattern.remove_prefix(isPart ? part->first.size() : 1);
    }
    return result;
}
