#include "home/store/chain_offer/chain_offer_data.h"

#include <algorithm>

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

}  // namespace ChainOffer
