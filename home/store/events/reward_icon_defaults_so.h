#pragma once
#include <array>
#include <string>

#include "core/known_things.h"
#include "player/cards/chest_type.h"

namespace MonetizationEvents {

// The pictures of what events give, by name, unless an event has better ones.
struct RewardIconDefaultsSO {
    std::string coinsIcon, gemsIcon, woodIcon, wildCardsIcon;
    std::array<std::string, 9> chestIcons;  // from bronze to legendary
    std::string fallbackIcon;

    const std::string& GetChestIcon(Chests::ChestType type) const {
        const auto index = size_t(type);
        return index < chestIcons.size() && !chestIcons[index].empty() ? chestIcons[index] : fallbackIcon;
    }

    static void Fields(auto& field) {
        using R = RewardIconDefaultsSO;
        field("coinsIcon", &R::coinsIcon, Known::Picture)("gemsIcon", &R::gemsIcon, Known::Picture);
        field("woodIcon", &R::woodIcon, Known::Picture);
        field("wildCardsIcon", &R::wildCardsIcon, Known::Picture)("chestIcons", &R::chestIcons, Known::Picture);
        field("fallbackIcon", &R::fallbackIcon, Known::Picture);
    }
};

}  // namespace MonetizationEvents
