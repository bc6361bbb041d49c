#pragma once
#include <optional>

#include "core/mono_singleton.h"

// What opens a slot of the deck.
struct DeckSlotRequirement {
    int arenaIndexReq = 0;
    int castleChunkReq = 0;  // blocks

    bool IsMet(int arenaIndex, int castleChunks) const {
        return arenaIndex >= arenaIndexReq && castleChunks >= castleChunkReq;
    }

    static void Fields(auto& field) {
        field("arenaIndexReq", &DeckSlotRequirement::arenaIndexReq);
        field("castleChunkReq", &DeckSlotRequirement::castleChunkReq);
    }
};

// The slots in their order: Assets<DeckSlots>::Load("config/deck_slots").
struct DeckSlots {
    std::vector<DeckSlotRequirement> deckSlotRequirements;
    static void Fields(auto& field) { field("deckSlotRequirements", &DeckSlots::deckSlotRequirements); }
};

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
    // Takes out the last cards when the deck has become smaller.
    void CheckIfTooManyEquippedCards();

protected:
    void OnInitialized() override;
};
