#pragma once
#include <string>
#include <string_view>

#include "core/localization/localization.h"

// A text in the player's language. No key, no text.
inline std::string Words(std::string_view key) {
    return key.empty() ? std::string() : Quillon::Distribution::Localization::GetTranslation(key);
}
