/*
 * Formats values and compares the results with exact texts, then checks that a format which can't
 * be filled throws. The rows are built before the loop compares them, so a throw in one row ends
 * the test before any comparison.
 */
#include "engine/base/format.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace {

TEST(Format, WritesEachForm) {
    const struct {
        std::string written, expected;
    } cases[] = {
        {Format("{0}", 1234567), "1234567"},
        {Format("{0}", INT64_MIN), "-9223372036854775808"},
        {Format("{0}", UINT64_MAX), "18446744073709551615"},
        {Format("{0} {1} {2}", 120.f, 1.5f, 0.1f), "120 1.5 0.1"},
        {Format("{0} {1}", 0.1 + 0.2, -0.0), "0.30000000000000004 0"},
        {Format("{0:00}:{1:00}", 4, 123), "04:123"},
        {Format("{0:D2}{1:D1}{2:D3}", 7, 12, -5), "0712-005"},
        {Format("{0:F1} {0:F0} {0:F} {1:F3}", 2.45, 3), "2.5 2 2.45 3.000"},
        {Format("{0:F0} {1:F0} {2:F1}", 0.5, 1.5, 0.25f), "0 2 0.2"},
        {Format("{0:F1} {1:F1}", -0.04, -0.06), "0.0 -0.1"},
        {Format("{0:N0} {1:N0} {2:N1} {3:N0}", 999, 1234567, -1000.25, 1e6f), "999 1,234,567 -1,000.2 1,000,000"},
        {Format("{0:P0} {1:P1}", 0.4, 1), "40 % 100.0 %"},
        {Format("{0:0.##} {1:0.##} {2:0.0#}", 1.5, 2.0, 3), "1.5 2 3.0"},
        {Format("{0:0.00} {0:#.#}", 0.5), "0.50 .5"},
        {Format("{0:#,##0} {1:0%}", 1234567, 0.256), "1,234,567 26%"},
        {Format("{0:+0.0;-0.0} {1:+0.0;-0.0} {2:+0.0;-0.0}", 2, -1.25, -0.01), "+2.0 -1.2 +0.0"},
        {Format("{0:+0;-0;none} {1:0}", 0, -3), "none -3"},
        {Format("{1}金币{0}", "a", std::string("b")), "b金币a"},
        {Format("{{{0}}} {1}", 1, true), "{1} True"},
        {Format("nothing", 1, 2), "nothing"},
    };
    for (auto& c : cases) EXPECT_EQ(c.written, c.expected);
}

TEST(Format, RefusesWhatItCannotFill) {
    // One argument is passed, so {1} is already out of range.
    for (const char* format : {"{1}", "{", "}", "{x}", "{0", "{0:F1x}", "{0 }"})
        EXPECT_THROW(Format(format, 1), std::invalid_argument) << format;
    EXPECT_THROW(Format("{0:D2}", 1.5), std::invalid_argument);
}

}  // namespace
