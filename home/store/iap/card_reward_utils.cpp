#include "home/store/iap/card_reward_utils.h"

#include <algorithm>

#include "engine/math/random.h"
#include "player/cards/card_controller.h"

std::vector<CardValuePair> CardRewardUtils::RedistributeUniform(int totalCards) {
    return RedistributeWeighted(totalCards, [](const CardData&) { return 1.f; });
}

std::vector<CardValuePair> CardRewardUtils::RedistributeWeighted(
    int totalCards, const std::function<float(const CardData&)>& weightOf) {
    constexpr float least = 0.0001f;  // no card is left out for good
    auto cards = CardController::Instance();
    const auto unlocked = cards ? cards->GetUnlockedCards() : CardController::Cards();
    std::vector<float> weights;
    for (const auto& card : unlocked) weights.push_back(std::max(weightOf(*card), least));

    std::vector<CardValuePair> shares;
    for (int i = 0; i < totalCards && !unlocked.empty(); ++i) {
        const auto& card = unlocked[Random::Weighted(weights)];
        auto share = std::ranges::find(shares, card, &CardValuePair::card);
        if (share == shares.end()) share = shares.insert(share, {card, 0});
        ++share->count;
    }
    return shares;
}
