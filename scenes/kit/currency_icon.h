#pragma once
#include "engine/base/enum_names.h"
#include "player/purse/currency_type.h"

// The picture of a currency, wherever there is some of it.
constexpr const char* IconOf(CurrencyType type) {
    constexpr const char* icons[] = {"icons/coin", "icons/wood", "icons/gem", "icons/wildcard"};
    return EntryOf(icons, type);
}
