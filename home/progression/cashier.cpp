#include "home/progression/cashier.h"

#include "home/progression/cards/chest_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/unit_data.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"

namespace {

void Add(CurrencyType type, int amount, const Cashier::Occasion& occasion) {
    CurrencyController::Instance()->ChangeAmount(type, amount, occasion.placement, !occasion.flight.empty(),
                                                 occasion.flight, occasion.isReported);
}

std::shared_ptr<const Sprite> Picture(CurrencyType type) {
    return CurrencyController::Instance()->GetCurrencyVisualData(type)->GetSprite(1);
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

std::shared_ptr<const Sprite> Cashier::PictureOf(const Reward& reward) {
    switch (reward.type) {
        case RewardType::None:
            return nullptr;
        case RewardType::Chest:
            return ChestController::Instance()->GetChestData(reward.chest)->chestClosed;
        case RewardType::CardPieces:
            return UnitsHolder::Instance()->GetUnitDataById(reward.unit)->unitIcon;
        case RewardType::Coin:
            return Picture(CurrencyType::Coin);
        case RewardType::Wood:
            return Picture(CurrencyType::Wood);
        case RewardType::Gem:
            return Picture(CurrencyType::Gems);
        case RewardType::WildCards:
            return Picture(CurrencyType::WildCard);
    }
    return nullptr;
}
