#pragma once
#include "home/progression/cards/simple_reward_items.h"

// What reaching an arena brings: new units, somebody who joins, or else wild cards.
struct ArenaUnlock {
    std::string unitId;  // the first of the cards, if there are any
    const EngineerData* engineer = nullptr;
    const TrainerData* trainer = nullptr;
    int wildCards = 0;  // only when there is nothing else

    static ArenaUnlock Of(int arenaIndex);
};

// Shows it: alone, or somebody behind the card.
class ArenaUnlockDisplay : public Component {
public:
    // Set by the scene.
    Ref<SimpleMenuUnitItem> unitItem;
    Ref<SimpleWildCardRewardItem> wildCardsItem;
    Ref<SimpleUIEngineerItem> engineerItem;
    Ref<SimpleUITrainerItem> trainerItem;
    Vec2 aloneRewardPosition, frontRewardPosition{-18, -12}, behindRewardPosition{34, 26};

    void Show(const ArenaUnlock& unlock);
};
