#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

// Texts with values in them, the same in every country: a point before the decimals, a
// comma between the thousands.
//
//   Format("{0:00}:{1:00}", 4, 7)    04:07      at least two digits
//   Format("{0:D2}", 7)              07         the same
//   Format("{0:F1} {1:N0}", .25, n)  0.2 12,345 decimals; with groups
//   Format("{0:P0}", 0.4)            40 %
//   Format("{0:0.##}", 1.5)          1.5        at most two decimals
//   Format("{0:+0.0;-0.0}", 2)       +2.0       one form above zero, one below
//   Format("{0} {{x}}", 1.5f)        1.5 {x}    the shortest form that gives the value again
//
// Rounding is half to even. Values may stay unused; one that is missing is an error.

// Any value that can stand in a text.
class FormatValue {
public:
    FormatValue(bool value) : text(value ? "True" : "False") {}
    FormatValue(std::integral auto value) : kind(Kind::Whole), isNegative(value < 0), whole(uint64_t(value)) {
        if (isNegative) whole = 0 - whole;
    }
    FormatValue(float value) : kind(Kind::Single), real(value) {}
    FormatValue(double value) : kind(Kind::Double), real(value) {}
    FormatValue(std::string_view value) : text(value) {}
    FormatValue(const std::string& value) : text(value) {}
    FormatValue(const char* value) : text(value) {}

    // The value by its form alone, "F1" or "0.##"; an empty form gives the shortest text.
    std::string Text(std::string_view form = {}) const;

private:
    enum class Kind { Text, Whole, Single, Double };
    struct Digits {
        std::string whole, decimals;
        bool isNegative = false;
        bool IsZero() const;
    };

    std::string ShortestText() const;
    std::string StandardText(char letter, int precision) const;
    std::string PatternText(std::string_view pattern) const;
    Digits Rounded(int decimals, double factor = 1) const;
    double AsReal() const;

    Kind kind = Kind::Text;
    bool isNegative = false;
    uint64_t whole = 0;  // without its sign
    double real = 0;
    std::string_view text;
};

std::string FormatList(std::string_view format, std::initializer_list<FormatValue> values);

template <class... Values>
std::string Format(std::string_view format, const Values&... values) {
    return FormatList(format, {FormatValue(values)...});
}
