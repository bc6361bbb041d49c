#include "player/cards/card_data.h"

void CardData::UpdateCardData(int newLevel, int newTotalPieces, int newUnusedPieces, int newTargetLevel) {
    level = newLevel;
    totalPieces = newTotalPieces;
    unusedPieces = newUnusedPieces;
    if (newTargetLevel != -1) targetUpgradeLevel = newTargetLevel;
}

void CardData::UpdateEquipped(bool status, int position) {
    isEquipped = status;
    equippedPosition = position;
}

void CardData::AddNewPieces(int amount) {
    totalPieces += amount;
    unusedPieces += amount;
}
