// Two quick clicks pay what one pays: nobody has read yet what the second one would buy.
#include "engine/ui/label.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/trainer_info_panel.h"
#include "home/progression/training/trainers_controller.h"
#include "home/progression/training/trainers_panel.h"
#include "home/progression/utilities/wheel_info_panel.h"
#include "home/store/iap/scroll_to_element.h"
#include "home/store/iap/store_controller.h"
#include "home/store/iap/ui_item.h"
#include "home/workshop/works/engineer_info_panel.h"
#include "home/workshop/works/engineers_controller.h"
#include "player/cards/card_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/scenes/game_scene.h"
#include "ui/button.h"
#include "ui/panel_controller.h"

namespace {

class DoubleClick : public PlayerTest {
protected:
    DoubleClick() {
        for (CurrencyType type : {CurrencyType::Coin, CurrencyType::Wood, CurrencyType::Gems, CurrencyType::WildCard})
            purse->ChangeAmount(type, 5000 - purse->GetAmount(type), PlacementType::None);
    }

    template <class Panel>
    static Ref<Panel> Open() {
        PanelController::Instance()->OpenSinglePanel<Panel>();
        return PanelController::Find<Panel>();
    }

    // Both at the same place, whatever has come up there meanwhile.
    Price PaidAt(const auto& button) {
        game.PlayFor(1);
        const auto corners = button->template Get<UiRect>()->WorldCorners();
        const Vec2 place = ((corners[0] + corners[2]) / 2).XY();
        const int coins = purse->GetAmount(CurrencyType::Coin), wood = purse->GetAmount(CurrencyType::Wood),
                  gems = purse->GetAmount(CurrencyType::Gems);
        for (auto phase : {Touch::Phase::Began, Touch::Phase::Ended, Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::TellTouch(0, phase, place);
            game.PlayFor(0.08);
        }
        game.PlayFor(0.5);
        return {.coins = coins - purse->GetAmount(CurrencyType::Coin),
                .wood = wood - purse->GetAmount(CurrencyType::Wood),
                .gems = gems - purse->GetAmount(CurrencyType::Gems)};
    }

    GameScene game{[](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 4);
        save.Save("CurrentTrophies", false, 900);
    }};
    Ref<CurrencyController> purse = CurrencyController::Instance();
};

TEST_F(DoubleClick, TeachesATrainerAndAnEngineerOneLevel) {
    PanelController::Find<MenuPanel>()->OnUnitsButtonClicked();
    auto trainer = Open<TrainerInfoPanel>();
    trainer->SetData(TrainersController::Instance()->GetTrainerData(0));
    EXPECT_EQ(PaidAt(trainer->uiTrainerPanel->gemsLevelUpHolder).gems, 50);
    const auto strip = PanelController::Find<TrainersPanel>()->trainerItems.front();
    EXPECT_EQ(strip->levelText->Text(), "Lvl 2") << "behind the card";

    PanelController::Find<MenuPanel>()->OnCastleButtonClicked();
    auto engineer = Open<EngineerInfoPanel>();
    engineer->SetData(EngineersController::Instance()->GetEngineerData(0));
    engineer->MoveToFixedScreenPostition(0);
    EXPECT_EQ(PaidAt(engineer->card.levelUpButton).gems, 50);
}

// "Level up", for gems, comes up in the place of "Unlock".
TEST_F(DoubleClick, UnlocksAWheel) {
    auto utilities = UtilitiesController::Instance();
    utilities->MakeUtilitiesAvailable();
    utilities->UnlockNewlyAddedUtilities(9);
    PanelController::Find<MenuPanel>()->OnUtilitiesButtonClicked();
    auto info = PanelController::Find<WheelInfoPanel>();
    info->SetData(utilities->wheelsData[1]);
    const Price paid = PaidAt(info->levelUpButton);
    EXPECT_GT(paid.coins, 0);
    EXPECT_EQ(paid.gems, 0);
}

TEST_F(DoubleClick, FinishesOneLevelWhileAllTrainersAreBusy) {
    PanelController::Find<MenuPanel>()->OnUnitsButtonClicked();
    auto cards = CardController::Instance();
    auto jobs = TimedUnitsUpgradeController::Instance();
    for (const char* unit : {"Wrecker", "Bomber", "InsectMaster", "Crow"})
        if (TrainersController::Instance()->GetAvaiableTrainer() >= 0) jobs->StartUpgradingProgress(unit, 1);
    const auto scout = cards->GetUnitCardData(std::string("Scout"));
    cards->AddPieces("Scout", 50);
    auto page = Open<UnitPanel>();
    page->SetData(scout);
    EXPECT_EQ(PaidAt(page->levelUpButton).coins, 0) << "what it costs stands in the next window";
    EXPECT_GT(PaidAt(PanelController::Find<UnitLevelUpPanel>()->normalUpgradeOption->upgradeWithGemsButton).gems, 0);
    EXPECT_EQ(scout->level, 1);
}

TEST_F(DoubleClick, BuysOneHeapOfCoins) {
    ScrollToElement::Instance()->ScrollToCoins();
    game.PlayFor(2);
    using namespace Tessaro::Internal::IAP;
    const auto tiles = SceneObject::FindAll<CurrencyPurchaseUIItem>();
    const auto coins =
        std::ranges::find_if(tiles, [](const auto& tile) { return tile->itemDataSO->name == "coins_1"; });
    ASSERT_NE(coins, tiles.end());
    const int price = static_cast<const CurrencyPurchaseItemDataSO&>(*(*coins)->itemDataSO).price;
    EXPECT_EQ(PaidAt((*coins)->purchaseButton).gems, price);
}

}  // namespace
