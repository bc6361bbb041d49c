#pragma once

enum class CurrencyType { Coin, Wood, Gems, WildCard };
