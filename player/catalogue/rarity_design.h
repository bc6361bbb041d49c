#pragma once
#include <vector>

#include "engine/math/color.h"
#include "engine/object/ref.h"

enum class RarityType { Common, Uncommon, Rare, Epic, Legendary };
constexpr RarityType LastNamed(RarityType) { return RarityType::Legendary; }

// How the tiles and names of units of one rarity look.
struct RarityDesign : Referable {
    RarityType rarityType = RarityType::Common;
    std::vector<Color> backgroundColor;
    Color bgColor, patternColor;  // of a unit's tile

    Color NameColor() const { return backgroundColor.empty() ? Color::White() : backgroundColor.front(); }
    // The five designs live as long as the game.
    static Ref<RarityDesign> Of(RarityType rarity);

    static void Fields(auto& field) {
        field("rarityType", &RarityDesign::rarityType)("backgroundColor", &RarityDesign::backgroundColor);
        field("bgColor", &RarityDesign::bgColor)("patternColor", &RarityDesign::patternColor);
    }
};
