#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "core/known_things.h"

namespace Quillon::Distribution {

struct LocalizationFontOverrideEntry {
    std::string languageCode, fontAsset;
    static void Fields(auto& field) {
        field("languageCode", &LocalizationFontOverrideEntry::languageCode, Known::Language);
        field("fontAsset", &LocalizationFontOverrideEntry::fontAsset);
    }
};

// Which typeface has the letters that the game's own one lacks: each language writes in its own what it shares with
// others.
struct LocalizationFontFallbackRegistry {
    std::string dynamicFallback;  // for all other languages
    std::vector<LocalizationFontOverrideEntry> overrides;

    const std::string& FontOf(std::string_view languageCode) const {
        const auto own = std::ranges::find(overrides, languageCode, &LocalizationFontOverrideEntry::languageCode);
        return own == overrides.end() ? dynamicFallback : own->fontAsset;
    }

    static void Fields(auto& field) {
        field("dynamicFallback", &LocalizationFontFallbackRegistry::dynamicFallback);
        field("overrides", &LocalizationFontFallbackRegistry::overrides);
    }
};

}  // namespace Quillon::Distribution
