#pragma once

enum class CurrencyType { Coin, Wood, Gems, WildCard };
constexpr CurrencyType LastNamed(CurrencyType) { return CurrencyType::WildCard; }
