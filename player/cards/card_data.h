#pragma once
#include <string>
#include <vector>

// One unit card: how far it is levelled, its pieces, and whether it is owned and equipped.
// Opponents describe their decks with cards too; those are never saved.
struct CardData {
    std::string cardID;
    int level = 0;        // the player sees one more
    int totalPieces = 0;  // ever received
    int unusedPieces = 0;
    bool isUnlocked = false;
    bool isEquipped = false;
    int equippedPosition = -1;
    int targetUpgradeLevel = 0;  // what a running training leads to
    int numTimesMVP = 0;
    int mvpPoints = 0;

    CardData() = default;
    CardData(std::string id, int startingLevel) : cardID(std::move(id)), level(startingLevel) {}

    // None of these saves or tells anybody.
    void UpdateCardData(int newLevel, int newTotalPieces, int newUnusedPieces, int newTargetLevel = -1);
    void UpdateEquipped(bool status, int position);
    void UpdateUnlocked(bool status) { isUnlocked = status; }
    void AddNewPieces(int amount);
    void UpdateTargetLevel(int targetLevel) { targetUpgradeLevel = targetLevel; }

    // The collection as the save document holds it.
    struct SaveData;

    static void Fields(auto& field) {
        using C = CardData;
        field("cardID", &C::cardID)("level", &C::level)("totalPieces", &C::totalPieces);
        field("unusedPieces", &C::unusedPieces);
        field("isUnlocked", &C::isUnlocked)("isEquipped", &C::isEquipped)("equippedPosition", &C::equippedPosition);
        field("targetLevel", &C::targetUpgradeLevel)("numTimesMVP", &C::numTimesMVP)("mvpPoints", &C::mvpPoints);
    }
};

struct CardData::SaveData {
    std::vector<CardData> unitsCards;
    static void Fields(auto& field) { field("unitsCards", &SaveData::unitsCards); }
};
