/*
 * Cuts the names of an enumeration's values out of a function's signature and finds the place of
 * one among them.
 */
#include "engine/base/enum_names.h"

#include <algorithm>

namespace enum_names {

// "… [with Enum = Side; Enum ...values = {Side::Left, Side::Right, (Side)2}]"
std::vector<std::string_view> Split(std::string_view function) {
    std::vector<std::string_view> names;
    std::string_view rest = function.substr(function.rfind('{') + 1);
    rest = rest.substr(0, rest.find('}'));
    while (!rest.empty()) {
        const std::string_view value = rest.substr(0, rest.find(','));
        const size_t colon = value.rfind(':');
        // A number without a name keeps an empty entry, so that those behind it stay at their
        // places.
        names.push_back(value.starts_with('(') ? std::string_view() : value.substr(colon + 1));
        rest.remove_prefix(std::min(value.size() + 2, rest.size()));
    }
    return names;
}

int Find(const std::vector<std::string_view>& names, std::string_view name) {
    const auto found = std::ranges::find(names, name);
    // An empty name would match such an entry, so it is never found.
    return name.empty() || found == names.end() ? -1 : int(found - names.begin());
}

}  // namespace enum_names
