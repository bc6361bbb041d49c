#pragma once
#include <compare>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

// A length of time, exact to a tenth of a microsecond.
class TimeSpan {
public:
    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(int64_t ticks) : ticks(ticks) {}
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromSeconds(double seconds);
    static constexpr TimeSpan Max() { return TimeSpan(std::numeric_limits<int64_t>::max()); }

    static constexpr int64_t TicksPerSecond = 10'000'000;
    static constexpr int64_t TicksPerDay = 86400 * TicksPerSecond;

    // As a clock shows it: 1 day, 2 hours, 3 minutes. A negative span has negative parts.
    constexpr int Days() const { return int(ticks / TicksPerDay); }
    constexpr int Hours() const { return int(ticks / (3600 * TicksPerSecond) % 24); }
    constexpr int Minutes() const { return int(ticks / (60 * TicksPerSecond) % 60); }
    constexpr int Seconds() const { return int(ticks / TicksPerSecond % 60); }
    constexpr int Milliseconds() const { return int(ticks / (TicksPerSecond / 1000) % 1000); }

    // The whole span in one unit.
    constexpr double TotalDays() const { return double(ticks) / TicksPerDay; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalSeconds() const { return double(ticks) / TicksPerSecond; }
    constexpr int64_t Ticks() const { return ticks; }

    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks + b.ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks - b.ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a) { return TimeSpan(-a.ticks); }
    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

private:
    int64_t ticks = 0;
};

// What a calendar and a clock show at some moment, in whichever zone they hang: two
// readings are comparable when they come from the same zone. DeviceClock converts between
// zones. The smallest date, 1 January of year 1, stands for "none".
class DateTime {
public:
    constexpr DateTime() = default;
    constexpr explicit DateTime(int64_t ticks) : ticks(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);

    constexpr bool IsNone() const { return ticks == 0; }

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfWeek() const;  // Sunday is 0
    int DayOfYear() const;  // from 1
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int Millisecond() const { return TimeOfDay().Milliseconds(); }

    constexpr DateTime Date() const { return DateTime(ticks - ticks % TimeSpan::TicksPerDay); }
    constexpr TimeSpan TimeOfDay() const { return TimeSpan(ticks % TimeSpan::TicksPerDay); }
    constexpr int64_t Ticks() const { return ticks; }

    // A day that the month doesn't have becomes its last one: 31 January and a month is
    // 28 or 29 February.
    DateTime AddMonths(int months) const;
    static int DaysInMonth(int year, int month);

    // "2026-03-01T08:30:00.25", with up to seven decimals and only when there are any.
    std::string ToIso() const;
    // Also reads a date alone. A zone at the end is passed over: see DeviceClock::FromIso.
    static DateTime FromIso(std::string_view text);
    // By the letters yyyy MM dd HH mm ss fff; anything else stands as it is.
    std::string Text(std::string_view pattern) const;

    // Seconds since 1970, for a reading in UTC.
    static DateTime FromUnix(double seconds) { return Epoch() + TimeSpan::FromSeconds(seconds); }
    double ToUnix() const { return (*this - Epoch()).TotalSeconds(); }

    friend constexpr DateTime operator+(DateTime date, TimeSpan span) { return DateTime(date.ticks + span.Ticks()); }
    friend constexpr DateTime operator-(DateTime date, TimeSpan span) { return DateTime(date.ticks - span.Ticks()); }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.ticks - b.ticks); }
    friend constexpr auto operator<=>(DateTime, DateTime) = default;

private:
    static DateTime Epoch() { return DateTime(719162 * TimeSpan::TicksPerDay); }

    int64_t ticks = 0;  // of 100 ns since year 1
};
