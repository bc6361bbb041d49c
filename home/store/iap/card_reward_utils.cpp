#include "home/store/iap/card_reward_utils.h"

#include <algorithm>

#include "engine/math/random.h"
#include "player/cards/card_controller.h"

std::vector<CardValuePair> CardRewardUtils::RedistributeUniform(int totalCards) {
    std::vector<CardValuePair> shares;
    auto cards = CardController::Instance();
    const auto unlocked = cards ? cards->GetUnlockedCards() : CardController::Cards();
    for (int i = 0; i < totalCards && !unlocked.empty(); ++i) {
        const auto& card = GetRandom(unlocked);
        auto share = std::ranges::find(shares, card, &CardValuePair::card);
        if (share == shares.end()) share = shares.insert(share, {card, 0});
        ++share->count;
    }
    return shares;
}
