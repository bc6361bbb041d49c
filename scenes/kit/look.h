#pragma once
#include "engine/math/color.h"

// How the game's screens look. No screen mixes colours of its own.
// Each is the style of content/config/styles.json that is called like it: TabOn is "tabOn".
enum class Look {
    Panel,
    Card,
    Inset,
    Primary,
    Secondary,
    Danger,
    Price,
    Off,
    Special,
    TabOn,
    TabOff,
    Common,
    Uncommon,
    Rare,
    Epic,
    Legendary,
    Bubble,
    Glowing
};
constexpr Look LastNamed(Look) { return Look::Glowing; }

namespace Palette {

constexpr Color Ink = Color::Hex(0x2B2140);
constexpr Color Paper = Color::Hex(0xFFF6E5);
constexpr Color Coins = Color::Hex(0xFFC93C);
constexpr Color Go = Color::Hex(0x5CC93B);
constexpr Color Off = Color::Hex(0x8A8F98);
constexpr Color Danger = Color::Hex(0xFF4B4B);

}  // namespace Palette
