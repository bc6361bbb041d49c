/*
 * Fills the numbered places of a text with values. FormatList copies the text and hands the form
 * in each place to FormatValue::Text, which chooses between the shortest text, a letter with a
 * precision, and a pattern of digit places. Patterns and the letters F, N and P get their digits
 * from Rounded, as separate strings before and behind the point, and then add groups, zeros and
 * signs. What can't be read or filled ends in Fail, which throws.
 */
#include "engine/base/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace {

constexpr std::string_view DigitPlaces = "0#,.";

[[noreturn]] void Fail(std::string_view what, std::string_view where) {
    throw std::invalid_argument("Format: " + std::string(what) + " in \"" + std::string(where) + '"');
}

// Goes from right to left, so that a new comma doesn't move the places still to come: 1234567 gets
// one at 4, then one at 1.
std::string WithGroups(std::string digits) {
    for (int place = int(digits.size()) - 3; place > 0; place -= 3) digits.insert(place, 1, ',');
    return digits;
}

std::string AtLeast(size_t count, std::string digits) {
    return digits.size() < count ? std::string(count - digits.size(), '0') + digits : digits;
}

// Takes one of the parts between semicolons off the front.
std::string_view TakeSection(std::string_view& pattern) {
    // Without a semicolon the section is all that is left, and further calls give empty ones.
    size_t end = std::min(pattern.find(';'), pattern.size());
    std::string_view section = pattern.substr(0, end);
    pattern.remove_prefix(std::min(end + 1, pattern.size()));
    return section;
}

// What a pattern such as "+#,##0.0# %" asks for.
struct Pattern {
    // "+#,##0.0# %" splits into "+", "#,##0.0#" and " %". That asks for groups, at least one whole
    // digit, one to two decimals, and a value times 100.
    explicit Pattern(std::string_view section) {
        size_t start = std::min(section.find_first_of(DigitPlaces), section.size());
        size_t end = std::min(section.find_first_not_of(DigitPlaces, start), section.size());
        before = section.substr(0, start);
        after = section.substr(end);
        hasNumber = end > start;

        std::string_view places = section.substr(start, end - start);
        size_t point = std::min(places.find('.'), places.size());
        std::string_view whole = places.substr(0, point), decimals = places.substr(std::min(point + 1, places.size()));
        hasGroups = whole.find(',') != whole.npos;
        // Commas behind the first zero aren't digits: "0,000" asks for four.
        if (size_t firstZero = whole.find('0'); firstZero != whole.npos)
            leastWhole = whole.size() - firstZero - std::count(whole.begin() + firstZero, whole.end(), ',');
        leastDecimals = decimals.rfind('0') + 1;  // no zero at all gives 0
        mostDecimals = decimals.size();
        if (section.find('%') != section.npos) factor = 100;
    }

    std::string_view before, after;
    bool hasNumber, hasGroups;
    size_t leastWhole = 0, leastDecimals, mostDecimals;
    double factor = 1;
};

}  // namespace

bool FormatValue::Digits::IsZero() const { return (whole + decimals).find_first_not_of('0') == std::string::npos; }

double FormatValue::AsReal() const { return kind == Kind::Whole ? (isNegative ? -1. : 1.) * double(whole) : real; }

FormatValue::Digits FormatValue::Rounded(int decimals, double factor) const {
    // Whole numbers stay out of floating point, which can't hold all of the large ones exactly.
    if (kind == Kind::Whole && factor == 1) return {std::to_string(whole), std::string(decimals, '0'), isNegative};

    double value = AsReal() * factor;
    // The largest double has 309 digits before its point, so it takes very many decimals to
    // overrun this.
    char buffer[512];
    auto [end, error] =
        std::to_chars(buffer, buffer + sizeof buffer, std::abs(value), std::chars_format::fixed, decimals);
    if (error != std::errc()) Fail("too many digits", std::to_string(value));
    std::string digits(buffer, end);
    size_t point = std::min(digits.find('.'), digits.size());
    Digits result{digits.substr(0, point), digits.substr(std::min(point + 1, digits.size()))};
    result.isNegative = value < 0 && !result.IsZero();  // nobody wants to read -0
    return result;
}

std::string FormatValue::ShortestText() const {
    if (kind == Kind::Text) return std::string(text);
    if (kind == Kind::Whole) return (isNegative ? "-" : "") + std::to_string(whole);
    // Negative zero is caught here as well; to_chars would write it as -0.
    if (real == 0) return "0";
    char buffer[512];
    // A float is made short as a float: widened to double, 0.1f would need many more digits to
    // give its value again.
    auto [end, error] = kind == Kind::Single
                            ? std::to_chars(buffer, buffer + sizeof buffer, float(real), std::chars_format::fixed)
                            : std::to_chars(buffer, buffer + sizeof buffer, real, std::chars_format::fixed);
    return {buffer, end};
}

// A precision below zero means that none was given: D then adds no zeros, and the others show two
// decimals. The sign doesn't count as a digit, so -7 by D3 is -007.
std::string FormatValue::StandardText(char letter, int precision) const {
    if (letter == 'D') {
        if (kind != Kind::Whole) Fail("only whole numbers have the form D", ShortestText());
        return (isNegative ? "-" : "") + AtLeast(std::max(precision, 0), std::to_string(whole));
    }
    Digits digits = Rounded(precision < 0 ? 2 : precision, letter == 'P' ? 100 : 1);
    std::string result = digits.isNegative ? "-" : "";
    result += letter == 'F' ? digits.whole : WithGroups(digits.whole);
    if (!digits.decimals.empty()) result += '.' + digits.decimals;
    return letter == 'P' ? result + " %" : result;
}

std::string FormatValue::PatternText(std::string_view pattern) const {
    std::string_view rest = pattern;
    std::string_view positive = TakeSection(rest), negative = TakeSection(rest), zero = TakeSection(rest);

    // Chosen by the value before rounding. -0.04 by "+0.0;-0.0" begins with the second section,
    // rounds to zero, and is then written by the first as +0.0.
    std::string_view section = AsReal() < 0 && !negative.empty() ? negative : positive;
    Pattern wanted(section);
    Digits digits = Rounded(int(wanted.mostDecimals), wanted.factor);
    if (digits.IsZero()) {
        // What rounds to nothing reads as zero, whichever side it came from.
        wanted = Pattern(zero.empty() ? positive : zero);
        digits = Rounded(int(wanted.mostDecimals), wanted.factor);
    }

    // A section for negative numbers brings its own sign; the minus is added where the first
    // section has to serve them.
    std::string result = digits.isNegative && section == positive ? "-" : "";
    result += wanted.before;
    if (wanted.hasNumber) {
        // The lone zero goes, and AtLeast puts it back if the pattern has a 0 there: 0.5 is .5 by
        // "#.##" but 0.5 by "0.##".
        if (digits.whole == "0") digits.whole.clear();
        std::string whole = AtLeast(wanted.leastWhole, digits.whole);
        result += wanted.hasGroups ? WithGroups(whole) : whole;
        // Rounded gave as many decimals as the pattern allows; zeros at the end go until the least
        // is reached. 1.5 by "0.##" comes as 50 and leaves as 5.
        while (digits.decimals.size() > wanted.leastDecimals && digits.decimals.back() == '0')
            digits.decimals.pop_back();
        if (!digits.decimals.empty()) result += '.' + digits.decimals;
    }
    return result += wanted.after;
}

std::string FormatValue::Text(std::string_view form) const {
    // `real` stays 0 for whole numbers, so the last test concerns floats and doubles: infinity and
    // NaN ignore their form.
    if (form.empty() || kind == Kind::Text || !std::isfinite(real)) return ShortestText();
    if (std::string_view("DFNP").find(form[0]) == std::string_view::npos) return PatternText(form);
    // from_chars leaves this as it is when no digits follow the letter, so "F" arrives as -1.
    int precision = -1;
    auto [end, error] = std::from_chars(form.data() + 1, form.data() + form.size(), precision);
    if (end != form.data() + form.size()) Fail("unknown form", form);
    return StandardText(form[0], precision);
}

std::string FormatList(std::string_view format, std::initializer_list<FormatValue> values) {
    std::string result;
    for (size_t i = 0; i < format.size(); ++i) {
        char c = format[i];
        bool isDoubled = i + 1 < format.size() && format[i + 1] == c;
        if (c != '{' && c != '}') {
            result += c;
        } else if (isDoubled) {
            result += c;
            ++i;
        } else {
            // The first closing brace ends the place, so a form can't contain one.
            size_t close = format.find('}', i);
            if (c == '}' || close == format.npos) Fail("a single brace", format);
            std::string_view place = format.substr(i + 1, close - i - 1);
            size_t index = 0;
            auto [end, error] = std::from_chars(place.data(), place.data() + place.size(), index);
            // Behind the number only a colon or nothing may follow: "0:F1" leaves ":F1", and the
            // form is F1.
            place.remove_prefix(end - place.data());
            if (error != std::errc() || (!place.empty() && place[0] != ':')) Fail("a place without a number", format);
            if (index >= values.size()) Fail("no value for place " + std::to_string(index), format);
            result += values.begin()[index].Text(place.empty() ? place : place.substr(1));
            i = close;
        }
    }
    return result;
}
