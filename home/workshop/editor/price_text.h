#pragma once
#include "engine/object/ref.h"
#include "player/purse/currency_type.h"

class Label;

// A price as the castle and the cards write it: white, and red when the player has too little.
namespace PriceText {

void Show(const Ref<Label>& label, int price, CurrencyType currency);
// The purse has changed.
void Recolour(const Ref<Label>& label, int price, CurrencyType currency);

}  // namespace PriceText
