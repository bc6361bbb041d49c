#include "home/progression/cashier.h"

#include "home/progression/cards/chest_controller.h"
#include "home/shell/currency_particle_panel.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/unit_data.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"

void Cashier::Hand(const Reward& reward, const Occasion& occasion) {
    switch (reward.type) {
        case RewardType::Coin:
        case RewardType::Wood:
        case RewardType::Gem:
        case RewardType::WildCards:
            CurrencyController::Instance()->ChangeAmount(*CurrencyOf(reward.type), reward.amount, occasion.placement,
                                                         !occasion.flight.empty(), occasion.flight,
                                                         occasion.isReported);
            break;
        case RewardType::Chest:
            if (auto chests = ChestController::Instance()) chests->OpenChest(reward.chest, reward.arena);
            break;
        case RewardType::CardPieces:
            CardController::Instance()->AddPieces(reward.unit, reward.amount);
            break;
        case RewardType::None:
            break;
    }
}

void Cashier::HandFrom(Vec3 place, const Reward& reward, const Occasion& occasion) {
    Hand(reward, occasion);
    if (const auto currency = CurrencyOf(reward.type)) CurrencyParticlePanel::Fly(*currency, place, occasion.flight);
}

std::shared_ptr<const Sprite> Cashier::PictureOf(const Reward& reward) {
    if (const auto currency = CurrencyOf(reward.type))
        return CurrencyController::Instance()->GetCurrencyVisualData(*currency)->GetSprite(1);
    if (reward.type == RewardType::Chest) return ChestController::Instance()->GetChestData(reward.chest)->chestClosed;
    if (reward.type != RewardType::CardPieces) return nullptr;
    const auto unit = UnitsHolder::Instance()->GetUnitDataById(reward.unit);
    return unit ? unit->unitIcon : nullptr;
}
