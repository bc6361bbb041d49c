#include "home/progression/cashier.h"

#include "home/progression/cards/chest_controller.h"
#include "player/cards/card_controller.h"
#include "player/purse/currency_controller.h"

namespace {

void Add(CurrencyType type, int amount, const Cashier::Occasion& occasion) {
    CurrencyController::Instance()->ChangeAmount(type, amount, occasion.placement, !occasion.flight.empty(),
                                                 occasion.flight, occasion.isReported);
}

}  // namespace

void Cashier::Hand(const Reward& reward, const Occasion& occasion) {
    switch (reward.type) {
        case RewardType::None:
            return;
        case RewardType::Chest:
            if (auto chests = ChestController::Instance()) chests->OpenChest(reward.chest, reward.arena);
            return;
        case RewardType::CardPieces:
            CardController::Instance()->AddPieces(reward.unit, reward.amount);
            return;
        case RewardType::Coin:
            return Add(CurrencyType::Coin, reward.amount, occasion);
        case RewardType::Wood:
            return Add(CurrencyType::Wood, reward.amount, occasion);
        case RewardType::Gem:
            return Add(CurrencyType::Gems, reward.amount, occasion);
        case RewardType::WildCards:
            return Add(CurrencyType::WildCard, reward.amount, occasion);
    }
}
