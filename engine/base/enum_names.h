#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

// How an enumeration's values are called in the code, for the log and for the files that name them.
template <auto value>
constexpr std::string_view ValueName() {
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.find("value = ") + 8);
    text = text.substr(0, text.find_first_of(";]"));
    size_t colon = text.rfind(':');
    return colon == text.npos ? std::string_view() : text.substr(colon + 1);
}

// The values from 0 up to, but without, `count`. Numbers that mean nothing have no name.
template <class Enum, int count>
std::string_view NameAmong(Enum value) {
    static constexpr auto names = []<int... i>(std::integer_sequence<int, i...>) {
        return std::array{ValueName<Enum(i)>()...};
    }
    (std::make_integer_sequence<int, count>());
    return int(value) >= 0 && int(value) < count ? names[size_t(value)] : std::string_view();
}

template <class Enum, int count>
std::optional<Enum> ValueCalled(std::string_view name) {
    for (int i = 0; i < count; ++i)
        if (!name.empty() && NameAmong<Enum, count>(Enum(i)) == name) return Enum(i);
    return std::nullopt;
}
