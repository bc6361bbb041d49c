#pragma once
#include "home/progression/cards/menu_unit_item.h"
#include "ui/panel.h"

// Tells what wild cards are for: a card as it will be, and a gift that just pays for it. Whoever takes
// the gift is led to that card.
class WildCardsOnboardingPanel : public UIPanel::Panel {
public:
    using Card = MenuUnitItem::Card;

    // Set by the scene.
    Ref<MenuUnitItem> futureMenuUnitItem;
    Ref<UiRect> coinsImageRect, wildCardsImageRect;
    Ref<Label> coinGiftAmount, wildCardsGiftAmount;

    void SetData(const Card& cardData);
    void ClaimGift();

    int CoinsGifted() const { return cachedCoinsGifted; }
    int WildCardsGifted() const { return cachedWildCardsGifted; }

private:
    Routine HandOver();

    int cachedCoinsGifted = 0, cachedWildCardsGifted = 0;
    bool isClaimed = false;
};
