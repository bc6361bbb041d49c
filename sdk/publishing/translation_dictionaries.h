#pragma once
#include <map>
#include <string>

// What units, helper items and wheels are called in reports.
struct TranslationDictionaries {
    using Names = std::map<std::string, std::string>;

    static const Names UnitNames, HelperNames, WheelNames;

    // The id itself when nobody has named it.
    static const std::string& Find(const Names& names, const std::string& id) {
        auto found = names.find(id);
        return found == names.end() ? id : found->second;
    }
};
