#include "engine/base/date_time.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <stdexcept>

#include "engine/base/device_clock.h"

namespace {

TEST(DateTime, CountsFromYearOne) {
    EXPECT_EQ(DateTime(1, 1, 1).Ticks(), 0);
    EXPECT_TRUE(DateTime().IsNone());
    EXPECT_EQ(DateTime(2000, 1, 1).Ticks(), 630822816000000000);
    EXPECT_EQ(DateTime::FromUnix(951782400.5), DateTime(2000, 2, 29, 0, 0, 0, 500));
    EXPECT_EQ(DateTime(2026, 12, 22, 22, 41, 3).ToUnix(), 1797979263);
}

TEST(DateTime, ShowsItsParts) {
    DateTime date(2024, 12, 31, 23, 59, 58, 7);
    EXPECT_EQ(date.Text("dd.MM.yyyy HH-mm-ss,fff"), "31.12.2024 23-59-58,007");
    EXPECT_EQ(date.DayOfYear(), 366);
    EXPECT_EQ(date.DayOfWeek(), 2);
    EXPECT_EQ(date.Date(), DateTime(2024, 12, 31));
    EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
}

TEST(DateTime, AddsMonthsByTheCalendar) {
    const struct {
        DateTime from;
        int months;
        DateTime to;
    } cases[] = {{{2024, 1, 31, 5}, 1, {2024, 2, 29, 5}},
                 {{2024, 2, 29}, 12, {2025, 2, 28}},
                 {{2024, 3, 31}, -4, {2023, 11, 30}},
                 {{2024, 12, 1}, 1, {2025, 1, 1}},
                 {{2024, 1, 1}, -1, {2023, 12, 1}}};
    for (auto& c : cases) EXPECT_EQ(c.from.AddMonths(c.months).ToIso(), c.to.ToIso());
}

TEST(DateTime, IsoTextsComeBackExactly) {
    for (const char* text : {"2026-03-01T08:30:00", "2026-03-01T08:30:00.25", "0001-01-01T00:00:00",
                             "9999-12-31T23:59:59.9999999", "2026-03-01T08:30:00.0000001"})
        EXPECT_EQ(DateTime::FromIso(text).ToIso(), text);
    EXPECT_EQ(DateTime::FromIso("2026-03-01"), DateTime(2026, 3, 1));
    EXPECT_EQ(DateTime::FromIso("2026-03-01 08:30:00Z"), DateTime(2026, 3, 1, 8, 30));
    for (const char* text : {"", "2026", "2026-3-1", "2026-03-01T", "2026-03-01T08:30:00x", "01.03.2026"})
        EXPECT_THROW(DateTime::FromIso(text), std::invalid_argument) << text;
    EXPECT_THROW(DateTime::FromIso("2026-13-01"), std::out_of_range);
}

TEST(TimeSpan, SplitsIntoWhatAClockShows) {
    TimeSpan span = DateTime(2026, 3, 3, 10, 5, 7) - DateTime(2026, 3, 1, 12, 0, 0, 500);
    EXPECT_EQ(span.Days(), 1);
    EXPECT_EQ(span.Hours(), 22);
    EXPECT_EQ(span.Minutes(), 5);
    EXPECT_EQ(span.Seconds(), 6);
    EXPECT_EQ(span.Milliseconds(), 500);
    EXPECT_DOUBLE_EQ(TimeSpan::FromDays(1.5).TotalHours(), 36);
    EXPECT_EQ(TimeSpan::FromHours(-1.5).Minutes(), -30);
    EXPECT_LT(span, TimeSpan::Max());
}

// The zone of Central Europe, whatever the machine that runs the tests.
class DeviceZone : public testing::Test {
protected:
    DeviceZone() { Use("CET-1CEST,M3.5.0,M10.5.0/3"); }
    ~DeviceZone() override {
        DeviceClock::LetGo();
        former ? Use(former->c_str()) : (unsetenv("TZ"), tzset());
    }
    static void Use(const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    }

private:
    std::optional<std::string> former =
        std::getenv("TZ") ? std::optional<std::string>(std::getenv("TZ")) : std::nullopt;
};

TEST_F(DeviceZone, ConvertsThereAndBackAcrossTheChangeOfTheClocks) {
    EXPECT_EQ(DeviceClock::ToLocal(DateTime(2026, 1, 1, 12)), DateTime(2026, 1, 1, 13));
    EXPECT_EQ(DeviceClock::ToLocal(DateTime(2026, 7, 1, 23)), DateTime(2026, 7, 2, 1));
    DateTime before(2026, 3, 29, 0, 59, 59, 250), after(2026, 3, 29, 1, 0, 0, 250);
    EXPECT_EQ((DeviceClock::ToLocal(after) - DeviceClock::ToLocal(before)).TotalSeconds(), 3601);
    for (DateTime utc : {before, after}) EXPECT_EQ(DeviceClock::ToUtc(DeviceClock::ToLocal(utc)), utc);
}

TEST_F(DeviceZone, TextsWithAnOffsetNameOneMoment) {
    DateTime utc(2026, 10, 25, 0, 30);  // half past two, for the first of two times
    EXPECT_EQ(DeviceClock::ToIso(utc), "2026-10-25T02:30:00+02:00");
    EXPECT_EQ(DeviceClock::ToIso(utc + TimeSpan::FromHours(1)), "2026-10-25T02:30:00+01:00");
    for (const char* text : {"2026-10-25T02:30:00+02:00", "2026-10-25T00:30:00Z", "2026-10-24T21:00:00.0-03:30"})
        EXPECT_EQ(DeviceClock::UtcFromIso(text), utc) << text;
    EXPECT_EQ(DeviceClock::UtcFromIso("2026-07-01T02:00:00"), DateTime(2026, 7, 1));
    EXPECT_TRUE(DeviceClock::UtcFromIso("0001-01-01T00:00:00+02:00").IsNone()) << "no date lies before the first one";
    Use("NST3:30");
    EXPECT_EQ(DeviceClock::ToIso(utc), "2026-10-24T21:00:00-03:30");
}

TEST_F(DeviceZone, TheClockCanBeHeld) {
    DeviceClock::StandAt(DateTime(2030, 1, 1));
    EXPECT_EQ(DeviceClock::Now(), DateTime(2030, 1, 1, 1));
    DeviceClock::LetGo();
    EXPECT_NEAR(DeviceClock::UtcNow().ToUnix(), double(std::time(nullptr)), 2);
}

}  // namespace
