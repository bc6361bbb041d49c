#pragma once
#include <memory>
#include <vector>

#include "core/known_things.h"

// What opens a slot of the deck.
struct DeckSlotRequirement {
    int arenaIndexReq = 0;
    int castleChunkReq = 0;  // blocks

    bool IsMet(int arenaIndex, int castleChunks) const {
        return arenaIndex >= arenaIndexReq && castleChunks >= castleChunkReq;
    }

    static void Fields(auto& field) {
        field("arenaIndexReq", &DeckSlotRequirement::arenaIndexReq, Known::Arena);
        field("castleChunkReq", &DeckSlotRequirement::castleChunkReq);
    }
};

// The slots in their order.
struct DeckSlots {
    std::vector<DeckSlotRequirement> deckSlotRequirements;

    static std::shared_ptr<DeckSlots> Load();
    // So many are open on this arena, to a castle of so many blocks.
    int CountOpen(int arenaIndex, int castleChunks) const;

    static void Fields(auto& field) { field("deckSlotRequirements", &DeckSlots::deckSlotRequirements); }
};
