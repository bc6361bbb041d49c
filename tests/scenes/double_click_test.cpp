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
    Price PaidAt(const auto& button, double pause = 0.08) {
        game.PlayFor(1);
        const auto corners = button->template Get<UiRect>()->WorldCorners();
        const Vec2 place = ((corners[0] + corners[2]) / 2).XY();
        const int coins = purse->GetAmount(CurrencyType::Coin), wood = purse->GetAmount(CurrencyType::Wood),
                  gems = purse->GetAmount(CurrencyType::Gems);
        for (int half = 0; half < 2; ++half) {
            Input::TellTouch(0, Touch::Phase::Began, place);
            game.PlayFor(0.08);
            Input::TellTouch(0, Touch::Phase::Ended, place);
            game.PlayFor(pause);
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

// "One level" comes up in the place of "Level up", and in its place what finishes the training for gems.
TEST_F(DoubleClick, BeginsATrainingAndLeavesItToItsTrainer) {
    PanelController::Find<MenuPanel>()->OnUnitsButtonClicked();
    const auto scout = CardController::Instance()->GetUnitCardData(std::string("Scout"));
    CardController::Instance()->AddPieces("Scout", 200);
    scout->level = 6;
    const auto page = Open<UnitPanel>();
    page->SetData(scout);
    constexpr double slowly = 0.4;
    EXPECT_EQ(PaidAt(page->levelUpButton, slowly).coins, 0);
    const Price paid = PaidAt(PanelController::Find<UnitLevelUpPanel>()->normalUpgradeOption->upgradeButton, slowly);
    EXPECT_GT(paid.coins, 0);
    EXPECT_EQ(paid.gems, 0);
}

TEST_F(DoubleClick, BuysOneHeapOfCoins) {
    ScrollToElement::Instance()->ScrollToCoins();
    game.PlayFor(2);
    using namespace Tessaro::Internal::IAP;
    const auto tiles = SceneObject::FindAll<CurrencyPurchaseUIItem>();
    const auto find = [&](const char* name) {
        return *std::ranges::find_if(tiles, [&](const auto& tile) { return tile->itemDataSO->name == name; });
    };
    const auto small = find("coins_1"), larger = find("coins_2");
    const auto priceOf = [](const auto& tile) {
        return static_cast<const CurrencyPurchaseItemDataSO&>(*tile->itemDataSO).price;
    };
    for (const double pause : {0.08, 0.4}) EXPECT_EQ(PaidAt(small->purchaseButton, pause).gems, priceOf(small));

    // Who takes one from here and one from there has chosen both.
    const int before = purse->GetAmount(CurrencyType::Gems);
    for (const auto& tile : {small, larger}) {
        game.Press(tile->purchaseButton, 0.08);
        game.PlayFor(0.3);
    }
    EXPECT_EQ(before - purse->GetAmount(CurrencyType::Gems), priceOf(small) + priceOf(larger));
}

}  // namespace
