#pragma once
#include "player/cards/chest_data.h"

// Whose cards a chest may fill: each with the pieces that it ever got.
class ICardTotalsProvider {
public:
    virtual ~ICardTotalsProvider() = default;
    virtual CardPieces GetTotals() const = 0;
};

// The player's own unlocked cards, as they are now.
class LiveCardTotalsProvider : public ICardTotalsProvider {
public:
    CardPieces GetTotals() const override;
};
