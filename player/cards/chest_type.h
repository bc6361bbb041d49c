#pragma once

namespace Chests {

// From the humble to the splendid. Saves know the numbers, and so does the calendar.
enum class ChestType { Bronze, Silver, Gold, Platinum, Diamond, Magical, Royal, Champion, Legendary };
constexpr ChestType LastNamed(ChestType) { return ChestType::Legendary; }

}  // namespace Chests
