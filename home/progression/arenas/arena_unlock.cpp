#include "home/progression/arenas/arena_unlock.h"

#include "core/game_settings.h"
#include "home/progression/training/trainers_controller.h"
#include "home/workshop/works/engineers_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"

ArenaUnlock ArenaUnlock::Of(int arenaIndex) {
    ArenaUnlock unlock;
    const auto cards = CardController::Instance()->GetUnlockableCardsOnArena(arenaIndex);
    if (!cards.empty()) unlock.unitId = cards.front()->cardID;
    auto engineers = EngineersController::Instance();
    auto trainers = TrainersController::Instance();
    if (engineers && Ravelok::CastleBuilding::GetConfig()->isTimedBuilding)
        unlock.engineer = engineers->GetEngineerThatUnlocksAtArenaIndex(arenaIndex);
    if (trainers && Ravelok::UnitProgression::GetConfig()->timedUpgrading)
        unlock.trainer = trainers->GetTrainerThatUnlocksAtArenaIndex(arenaIndex);
    if (unlock.unitId.empty() && !unlock.engineer && !unlock.trainer)
        unlock.wildCards = arenaIndex * ArenaProgressionController::Instance()->GetWildCardsRewardMultiplier();
    return unlock;
}

// With a card, one of those who join stands behind it; of two, the trainer is told when he comes.
void ArenaUnlockDisplay::Show(const ArenaUnlock& unlock) {
    const bool hasCard = !unlock.unitId.empty(), showsTrainer = unlock.trainer && !unlock.engineer;
    const auto place = [](const auto& item, bool isShown, Vec2 position) {
        item->Object()->SetActive(isShown);
        item->Object()->template Get<UiRect>()->SetAnchoredPosition(position);
    };
    const bool hasCompany = unlock.engineer || unlock.trainer;
    place(unitItem, hasCard, hasCompany ? frontRewardPosition : aloneRewardPosition);
    place(engineerItem, unlock.engineer, hasCard ? behindRewardPosition : aloneRewardPosition);
    place(trainerItem, showsTrainer, hasCard ? behindRewardPosition : aloneRewardPosition);
    place(wildCardsItem, unlock.wildCards > 0, aloneRewardPosition);
    if (hasCard) unitItem->SetData(unlock.unitId);
    if (unlock.engineer) engineerItem->SetData(*unlock.engineer);
    if (showsTrainer) trainerItem->SetData(*unlock.trainer);
    if (unlock.wildCards > 0) wildCardsItem->SetData(unlock.wildCards);
}
