/*
 * Writes moments as text in one time zone and reads them in another. The zone belongs to the whole
 * process, so the fixture goes back to UTC after each test.
 */
#include "engine/data/instant.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/data/record.h"

namespace {

class Instants : public testing::Test {
protected:
    ~Instants() override { FlyTo("UTC0"); }
    static void FlyTo(const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    }
};

TEST_F(Instants, AreTheSameMomentInEveryZone) {
    // POSIX counts the other way round: JST-9 is nine hours ahead of UTC. So 01:20 here is 16:20
    // UTC on the day before, and 17:20 in CET-1.
    FlyTo("JST-9");
    const DateTime end(2026, 12, 25, 1, 20);
    const std::string saved = ToText(Instant(end));
    EXPECT_EQ(FromText<Instant>(saved), end);
    FlyTo("CET-1");
    EXPECT_EQ(FromText<Instant>(saved), DateTime(2026, 12, 24, 17, 20));
    EXPECT_EQ(FromText<DateTime>(saved), end) << "as a version reads it that knows no zones";
}

TEST_F(Instants, ReadWhatTellsNoZone) {
    FlyTo("PST8");
    for (const DateTime date : {DateTime(2026, 12, 25, 1, 20), DateTime()}) {
        EXPECT_EQ(FromText<Instant>(ToText(date)), date);
        EXPECT_EQ(FromText<Instant>(ToText(Instant(date))), date);
    }
    for (const char* nonsense : {"\"soon\"", "\"2026-12-25T01:20:00+late\"", "5"})
        EXPECT_THROW(FromText<Instant>(nonsense), JsonError) << nonsense;
}

}  // namespace
