#pragma once
#include <optional>

#include "engine/object/component.h"
#include "player/arenas/arena_data.h"

// Remembers the last pieces of a card that an arena has paid, until the player has seen them.
class ArenaProgressionRewardManager : public Component {
public:
    void SetArenaReward(const ArenaReward* reward) {
        cachedArenaReward = reward ? std::optional(*reward) : std::nullopt;
    }
    const ArenaReward* GetCachedArenaReward() const { return cachedArenaReward ? &*cachedArenaReward : nullptr; }
    bool HasCachedArenaRewardWithCardPieces() const {
        return cachedArenaReward && cachedArenaReward->rewardType == RewardType::CardPieces;
    }

private:
    std::optional<ArenaReward> cachedArenaReward;
};
