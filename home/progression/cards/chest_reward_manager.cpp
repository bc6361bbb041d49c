#include "home/progression/cards/chest_reward_manager.h"

#include "home/progression/cards/chest_controller.h"
#include "home/progression/cashier.h"
#include "home/result/chest_opening_panel.h"
#include "home/shell/agenda.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/panel_controller.h"

namespace {

constexpr int piecesForBeginners = 3;
constexpr const char* flight = "Chest";

}  // namespace

void ChestRewardManager::Init() {
    Get<ChestController>()->OnSingleChestOpened.Add(this, &ChestRewardManager::AwardPlayerAndCacheRewards);
}

CardPieces ChestRewardManager::AddPieces(const CardPieces& pieces) {
    if (pieces.empty()) return {};  // only coins
    auto cards = CardController::Instance();
    for (const auto& [id, count] : pieces)
        if (const auto card = cards->GetUnitCardData(id)) cardPiecesBeforeChest.try_emplace(id, card->unusedPieces);
    return cards->AddAllPieces(pieces);
}

void ChestRewardManager::AwardPlayerAndCacheRewards(Chests::ChestType chestType, ChestOpenResult result) {
    openedChestTypes.push_back(chestType);
    Cashier::Hand({RewardType::Coin, result.Gold},
                  {IsOpeningFromStore ? PlacementType::Chest_Reward_Shop : PlacementType::Chest_Reward, flight});
    IsOpeningFromStore = false;

    auto tutorial = TutorialController::Instance();
    if (tutorial && tutorial->tutorialIndex < MenuLesson::FirstLevel) {  // everybody finds the same card
        const std::string first = UnitsHolder::Instance()->GetUnitDataByIndex(0)->cardID;
        cardPiecesBeforeChest.try_emplace(first, 0);
        result.Cards = {{first, piecesForBeginners}};
        AddPieces(result.Cards);
    } else {
        const CardPieces tooMany = AddPieces(result.Cards);
        for (size_t i = 0; i < tooMany.size(); ++i) {
            result.Cards[i].second -= tooMany[i].second;
            result.WildCards += tooMany[i].second;
        }
        Cashier::Hand({RewardType::WildCards, result.WildCards}, {PlacementType::None, flight, false});
    }
    openedChestResults.push_back(std::move(result));
    if (!waiting.IsRunning()) waiting = Start(ShowForgotten());
}

// Whoever hands out chests shows them at once, or soon. What nobody has shown is seen in the menu.
Routine ChestRewardManager::ShowForgotten() {
    co_await NextFrame();
    Agenda::Turn turn(Due::Chests);
    turn.KeepTouches();
    co_await turn.Come();
    ShowChestOpening();
}

void ChestRewardManager::ShowChestOpening() {
    auto panel = PanelController::Find<ChestOpeningPanel>();
    // Those that arrive while others are being looked at have their turn afterwards.
    if (openedChestTypes.empty() || (panel && panel->isOpen)) return;
    if (panel) {
        PanelController::Instance()->OpenSinglePanel(panel);
        panel->OpenChests(openedChestTypes, openedChestResults, cardPiecesBeforeChest);
    }
    ClearResults();
}

void ChestRewardManager::ClearResults() {
    waiting.Stop();
    openedChestTypes.clear();
    openedChestResults.clear();
    cardPiecesBeforeChest.clear();
}
