#pragma once
#include "player/catalogue/rarity_design.h"
#include "ui/kit/background.h"

// How rarities colour the plates of cards, wherever a unit is shown.
namespace CardLook {

const Color EpicGlow = Color::Hex(0xE08BFF);

void Paint(const Ref<Tessaro::Background>& plate, Color fill, Color pattern);
// The rare ones shine. Of those not yet owned only the legendary do, and dimly.
void Glow(const Ref<Tessaro::Background>& glow, const RarityDesign& design, bool isUnlocked);

}  // namespace CardLook
