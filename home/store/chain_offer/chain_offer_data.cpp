#include "home/store/chain_offer/chain_offer_data.h"

#include <algorithm>

#include "engine/math/numbers.h"

namespace ChainOffer {

ChainOfferData::ChainOfferData(std::string id, DateTime start, DateTime end, int arenaIndex)
    : chainId(std::move(id)),
      startTimeTicks(start.Ticks()),
      endTimeTicks(end.Ticks()),
      hasRewardScalingArenaSnapshot(true),
      rewardScalingArenaIndex(arenaIndex) {}

bool ChainOfferData::IsStepClaimed(int index) const {
    return std::ranges::find(claimedStepIndices, index) != claimedStepIndices.end();
}

void ChainOfferData::MarkStepClaimed(int index) {
    if (!IsStepClaimed(index)) claimedStepIndices.push_back(index);
}

float ChainOfferData::GetProgressPercent(int maxTokens) const {
    return maxTokens < 1 ? 1 : Clamp01(float(eventTokensCollected) / float(maxTokens));
}

}  // namespace ChainOffer
