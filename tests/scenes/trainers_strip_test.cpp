// The trainers beside the unit cards tell who is at work, whatever begins, shortens or ends a training.
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/trainers_panel.h"
#include "home/progression/training/unit_upgrading_panel.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "tests/scenes/game_scene.h"
#include "ui/panel_controller.h"

namespace {

class TrainersStrip : public PlayerTest {
protected:
    TrainersStrip() {
        Mistvale::NetworkDateTime::UpdateNetworkDateTime({2026, 3, 5, 18});  // from now on it goes with the frames
        CurrencyController::Instance()->ChangeAmount(CurrencyType::Gems, 5000, PlacementType::None);
        PanelController::Find<MenuPanel>()->OnUnitsButtonClicked();
        game.PlayFor(1);
        row = PanelController::Find<TrainersPanel>()->trainerItems.front();
    }
    // With the time left, or with an "i" for whoever is free.
    void ExpectAtWork(bool isAtWork, const char* since) {
        game.PlayFor(0.1);
        EXPECT_EQ(row->timeHolder->IsActive(), isAtWork) << since;
        EXPECT_EQ(row->infoIcon->IsActive(), !isAtWork) << since;
    }

    GameScene game{[](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 4);
        save.Save("CurrentTrophies", false, 900);
    }};
    Ref<TimedUnitsUpgradeController> jobs = TimedUnitsUpgradeController::Instance();
    Ref<UITrainerItem> row;
};

TEST_F(TrainersStrip, TellsWhoIsAtWork) {
    ExpectAtWork(false, "ever");
    jobs->StartUpgradingProgress("Scout", 15);
    ExpectAtWork(true, "a training has begun");
    KeepShot("trainer_at_work");

    game.Press(row);
    game.PlayFor(1);
    game.Press(PanelController::Find<UnitUpgradingPanel>()->instantUpgradeButton);
    game.PlayFor(1);
    ASSERT_FALSE(jobs->IsTrainerInUse(0));
    ExpectAtWork(false, "it was paid for");
    KeepShot("trainer_free_again");

    jobs->StartUpgradingProgress("Scout", 16);
    const auto end = jobs->GetUnitUpgradingData("Scout")->endTrainingTime;
    const TimeSpan left = end - Mistvale::NetworkDateTime::Now();
    jobs->ReduceUpgradingTimer("Scout", float(left.TotalSeconds()) - 1.8f);
    ExpectAtWork(true, "the next one has begun");
    EXPECT_EQ(row->timeLeftField->Text(), "00:01");
    game.PlayFor(2);
    ExpectAtWork(false, "it has ended by itself");
}

}  // namespace
