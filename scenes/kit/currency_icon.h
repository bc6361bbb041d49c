#pragma once
#include "player/purse/currency_type.h"

// The picture of a currency, wherever there is some of it.
constexpr const char* IconOf(CurrencyType type) {
    constexpr const char* icons[] = {"icons/coin", "icons/wood", "icons/gem", "icons/wildcard"};
    return icons[int(type)];
}
