#include "home/progression/cards/card_look.h"

namespace {

std::shared_ptr<const Gradient> LegendaryGlow(bool isUnlocked) {
    static const auto bright = std::make_shared<const Gradient>(
        Gradient({{0, Color::Hex(0xFFD23C)}, {0.5f, Color::Hex(0xFF7A3C)}, {1, Color::Hex(0xFFD23C)}}));
    static const auto dim = std::make_shared<const Gradient>(
        Gradient({{0, Color::Hex(0x8A7A5A)}, {0.5f, Color::Hex(0xB8A070)}, {1, Color::Hex(0x8A7A5A)}}));
    return isUnlocked ? bright : dim;
}

}  // namespace

void CardLook::Paint(const Ref<Tessaro::Background>& plate, Color fill, Color pattern) {
    if (!plate) return;
    plate->Change([&](Tessaro::BackgroundLook& look) {
        look.fillColor = look.gradientFrom = fill;
        look.patternColor = look.gradientTo = pattern;
        look.highlightColor = LerpUnclamped(pattern, Color::White(), 0.55f);
        look.shadowColor = LerpUnclamped(fill, Color::Hex(0x2B2140), 0.4f);
    });
}

void CardLook::Glow(const Ref<Tessaro::Background>& glow, const RarityDesign& design, bool isUnlocked) {
    if (!glow) return;
    const bool isLegendary = design.rarityType == RarityType::Legendary;
    const bool isShown = isLegendary || (design.rarityType == RarityType::Epic && isUnlocked);
    glow->Object()->SetActive(isShown);
    if (!isShown) return;
    glow->Change([&](Tessaro::BackgroundLook& look) {
        look.enableGlow = true;
        look.glowAnimateColor = isLegendary;
        look.glowColor = isLegendary ? Color::White() : EpicGlow;
        if (isLegendary) look.glowColorGradient = LegendaryGlow(isUnlocked);
    });
}
