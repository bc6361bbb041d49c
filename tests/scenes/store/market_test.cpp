// What is unpacked at once: a chest from the market, and a unit.
#include "engine/ui/label.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cards/menu_unit_item.h"
#include "home/result/card_rewards_panel.h"
#include "home/result/chest_opening_panel.h"
#include "home/store/iap/store_controller.h"
#include "player/cards/card_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/payments/debugging_implementation.h"
#include "tests/scenes/game_scene.h"
#include "ui/button.h"
#include "ui/panel_controller.h"

using namespace Tessaro::Internal::IAP;

namespace {

class Market : public PlayerTest {
protected:
    Market() : game([](SaveController& save) { save.Save("CurrentArenaIndex", false, 3); }) {}

    Ref<UIItem> TileOf(const std::string& item) {
        for (const Category& category : store->categories)
            for (const auto& tile : category.items)
                if (tile->itemDataSO->name == item) return tile;
        return nullptr;
    }
    void Buy(const std::string& item, ShopSectionType page) {
        store->OpenShop();
        store->OpenSectionFromNavbar(int(page));
        RunningGame::PlayFor(0.7);
        TileOf(item)->purchaseButton->OnClicked({});
    }

    static void TakeMoney() {
        auto payments = SceneObject::Create("Payments");
        Mistvale::IAP::IAP::Use(payments->Add<Mistvale::IAP::Impl::DebuggingImplementation>());
    }

    GameScene game;
    Ref<StoreController> store = StoreController::Instance();
};

TEST_F(Market, ChestsOpenAtOnceAndLeadBack) {
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Gems, 500, PlacementType::None);
    const int gems = CurrencyController::Instance()->GetAmount(CurrencyType::Gems);
    Buy("chest_1", ShopSectionType::Market);
    RunningGame::Press(TileOf("chest_1")->purchaseButton, 0.05);  // a second tap buys no second one
    auto opening = PanelController::Instance()->GetPanel<ChestOpeningPanel>();
    RunningGame::PlayFor(1);
    KeepShot("market_chest");
    ASSERT_TRUE(opening->isOpen);
    EXPECT_FALSE(store->shopOpened);
    EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Gems), gems - 200);

    opening->ForceClose();
    RunningGame::PlayFor(1);
    KeepShot("market_after_chest");
    EXPECT_TRUE(store->shopOpened);
    for (const ShopSection& section : store->sections)
        EXPECT_EQ(section.parentScrollView->IsActive(), section.sectionType == ShopSectionType::Market);
}

// Those that hold few cards, or none, may be closed while their coins still fly.
TEST_F(Market, ChestsKeepTheirCoinsUntilTheyOpen) {
    const auto purse = CurrencyController::Instance();
    const auto opening = PanelController::Instance()->GetPanel<ChestOpeningPanel>();
    const auto cards = CardController::Instance();
    for (const auto& card : cards->GetUnlockedCards()) card->totalPieces = cards->maxTotalPieces;
    for (int chest = 0; chest < 2; ++chest) {
        const int coins = purse->GetAmount(CurrencyType::Coin);
        ChestController::Instance()->OpenChest(Chests::ChestType::Bronze, 3);
        ChestController::Instance()->ShowChestOpening();
        RunningGame::PlayFor(1.2);
        EXPECT_EQ(purse->GetShownAmount(CurrencyType::Coin), coins) << "chest " << chest;
        ASSERT_TRUE(RunningGame::PlayUntil(10, [&] { return opening->tapToContinueText->IsActive(); }));
        EXPECT_EQ(purse->GetShownAmount(CurrencyType::Coin), coins) << "flying " << chest;
        EXPECT_NEAR(opening->rewardMoneyItem->Place().Position().x, Canvas::ScreenSize().x / 2, 1)
            << "nothing beside it";
        opening->ForceClose();
        RunningGame::PlayFor(1);
    }
}

TEST_F(Market, UnitsAreShownWithTheirPieces) {
    TakeMoney();
    auto card = CardController::Instance()->GetUnitCardData(std::string("Pyro"));
    ASSERT_FALSE(card->isUnlocked);
    Buy("unit_Pyro", ShopSectionType::Units);
    RunningGame::PlayFor(3);
    KeepShot("market_unit");
    EXPECT_TRUE(card->isUnlocked);
    EXPECT_FALSE(TileOf("unit_Pyro")->purchaseButton->isInteractable);
    EXPECT_TRUE(CardRewardsPanel::Instance->isOpen);
    CardRewardsPanel::Instance->ClosePanel();
    RunningGame::PlayFor(1);
    KeepShot("market_after_unit");
    EXPECT_FALSE(store->blocker->IsActiveInHierarchy());
}

TEST_F(Market, PiecesWithoutRoomAreShownAsWildCards) {
    TakeMoney();
    const auto cards = CardController::Instance();
    for (const auto& card : cards->GetUnitsCardsData())
        if (card->cardID != "PoisonIvy") card->totalPieces = cards->maxTotalPieces;
    Buy("special_offer", ShopSectionType::Offers);
    RunningGame::PlayFor(3);
    KeepShot("market_without_room");
    std::string shown;
    for (const auto& card : CardRewardsPanel::Instance->cardHolder->Children())
        shown += card->Get<MenuUnitItem>()->unitLevelField->Text() + " " +
                 card->Get<MenuUnitItem>()->piecesAmountText->Text() + "\n";
    EXPECT_EQ(shown, "Poison Ivy 100x\nWild cards 300x\n");
}

}  // namespace
