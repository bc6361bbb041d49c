#include "player/cards/deck_slots.h"

#include <algorithm>

#include "core/game_settings.h"
#include "engine/data/assets.h"

std::shared_ptr<DeckSlots> DeckSlots::Load() { return Assets<DeckSlots>::Load("config/deck_slots"); }

int DeckSlots::CountOpen(int arenaIndex, int castleChunks) const {
    auto isMet = [=](const DeckSlotRequirement& slot) { return slot.IsMet(arenaIndex, castleChunks); };
    return std::min(int(std::ranges::count_if(deckSlotRequirements, isMet)),
                    Ravelok::DeckConfig::GetConfig()->deckSize);
}
