#pragma once
#include <optional>

#include "core/mono_singleton.h"
#include "player/cards/deck_slots.h"

// Which slots of the deck are open, and that none of them stays empty without need.
class DeckController : public MonoSingleton<DeckController> {
public:
    std::vector<DeckSlotRequirement> deckSlotRequirements;  // config/deck_slots, unless set before

    int GetNumberOfDeckSlotsAvailable(int arenaIndex, int castleChunks) const;
    bool IsSlotAvailable(int slotIndex, int arenaIndex, int castleChunks) const;
    std::optional<DeckSlotRequirement> GetDeckSlotRequirement(int slotIndex) const;
    const std::vector<DeckSlotRequirement>& GetDeckSlotRequirements() const { return deckSlotRequirements; }

    // Puts the best unused cards into open slots, and their units into the castle.
    void CheckForUnusedEquipSlots();
    // Goes on with the lessons as soon as somebody waits for a seat. Who has found out alone needs none, and who has
    // left in the middle finds the seat taken.
    void TeachSeating();
    // Takes out the last cards when the deck has become smaller.
    void CheckIfTooManyEquippedCards();

protected:
    void OnInitialized() override;

private:
    void FillOpenSlots();
};
