#pragma once
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

// How an enumeration's values are called in the code, for the log and for the files that name them. It takes part
// by telling its last value, right behind it:
//
//     enum class Side { Left, Right };
//     constexpr Side LastNamed(Side) { return Side::Right; }
//     …
//     NameOf(Side::Left);          // "Left"
//     ValueCalled<Side>("Right");  // none if no value is called so
template <class Enum>
concept NamedEnum = requires { LastNamed(Enum()); };

namespace enum_names {

// Out of what the compiler calls a function for these values.
std::vector<std::string_view> Split(std::string_view function);
int Find(const std::vector<std::string_view>& names, std::string_view name);

template <auto value>
constexpr bool IsNamed() {
    return std::string_view(__PRETTY_FUNCTION__).find("value = (") == std::string_view::npos;
}

template <class Enum, Enum... values>
const std::vector<std::string_view>& Of() {
    static const auto names = Split(__PRETTY_FUNCTION__);
    return names;
}

}  // namespace enum_names

// Each at the place of its number. Numbers that mean nothing have an empty one.
template <NamedEnum Enum>
const std::vector<std::string_view>& NamesOf() {
    constexpr int end = int(LastNamed(Enum())) + 1;
    static_assert(!enum_names::IsNamed<Enum(end)>(),
                  "The enumeration has grown: LastNamed must tell its new last value");
    return []<int... i>(std::integer_sequence<int, i...>) -> auto& {
        return enum_names::Of<Enum, Enum(i)...>();
    }(std::make_integer_sequence<int, end>());
}

template <NamedEnum Enum>
std::string_view NameOf(Enum value) {
    const auto& names = NamesOf<Enum>();
    return size_t(value) < names.size() ? names[size_t(value)] : std::string_view();
}

template <NamedEnum Enum>
std::optional<Enum> ValueCalled(std::string_view name) {
    const int found = enum_names::Find(NamesOf<Enum>(), name);
    return found < 0 ? std::nullopt : std::optional(Enum(found));
}

// What a table has for this value. It doesn't compile until each value has something there:
//
//     constexpr float angles[] = {90, -90};
//     EntryOf(angles, Side::Left);  // 90
template <NamedEnum Enum, class T, size_t count>
constexpr const T& EntryOf(const T (&table)[count], Enum value) {
    static_assert(count == size_t(LastNamed(Enum())) + 1, "Each value of the enumeration needs an entry of its own");
    return table[size_t(value)];
}
