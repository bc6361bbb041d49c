#pragma once
#include <map>

#include "engine/object/scene_object.h"
#include "player/cards/chest_data.h"

// Pays what comes out of chests, and remembers it until the player has seen it.
class ChestRewardManager : public Component {
public:
    std::vector<Chests::ChestType> openedChestTypes;
    std::vector<ChestOpenResult> openedChestResults;   // one for each of them
    std::map<std::string, int> cardPiecesBeforeChest;  // unused ones, before the first of them
    bool IsOpeningFromStore = false;                   // the next one was bought

    void Init();
    void AwardPlayerAndCacheRewards(Chests::ChestType chestType, ChestOpenResult result);
    bool AnyQueuedRewards() const { return !openedChestResults.empty(); }
    void ShowChestOpening();
    void ClearResults();

private:
    CardPieces AddPieces(const CardPieces& pieces);
    Routine ShowForgotten();

    RoutineHandle waiting;
};
