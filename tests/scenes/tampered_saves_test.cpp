// A save whose values somebody has changed by hand, or another version has written: whatever they say, the menu opens
// with all its screens.
//
// ROUNDS tells how many such saves are played, and FIRST_ROUND the number to begin with.
#include "home/progression/arenas/arena_progression_panel.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_panel.h"
#include "home/shell/top_bar_panel.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/events/monetization_event_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/arenas/arena_progress_conclusion_data.h"
#include "scenes/shell/pop_ups.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/progress.h"
#include "tests/scenes/setting.h"
#include "tests/scenes/tamperer.h"
#include "ui/game_async_load_controller.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

using Mistvale::GameData;
using Mistvale::GameDataManager;
using MonetizationEvents::MonetizationEventController;
using Tessaro::Internal::IAP::StoreController;

namespace {

class TamperedSaves : public PlayerTest {
protected:
    TamperedSaves() : PlayerTest({1000, 500}) { RunningGame::step = 0.05; }
    ~TamperedSaves() override { RunningGame::step = usualStep; }

    // Of somebody who uses all that there is, and has just won a battle.
    static std::string SaveOfAVeteran() {
        GameScene game([](SaveController& save) {
            Progress{.arena = 6, .trophies = 1500, .moreBlocks = 4, .upgrades = 8}.Write(save);
            save.Save("Progress", false, ForgeData{16, 3});
        });
        UtilitiesController::Instance()->MakeUtilitiesAvailable();
        UtilitiesController::Instance()->UnlockNewlyAddedUtilities(9);
        TimedUnitsUpgradeController::Instance()->StartUpgradingProgress("Scout", 2);
        TimedCastleBuildingController::Instance()->SetBuildingProgress({12, 0}, 0);
        MonetizationEventController::Instance()->ForceActivateEvent("chainOffer_treasureHunt");
        OpenScreens();
        SaveController::Instance()->Save("ActiveArenaProgressConclusionData", false,
                                         ArenaProgressConclusionData::SaveData(6, 1500, 1530, false, 0));
        return ToText(*GameDataManager::Instance()->data);
    }

    static void OpenScreens() {
        const auto menu = MenuPanel::Instance;
        const std::function<void()> ways[] = {
            [&] { menu->OnUnitsButtonClicked(); },
            [&] { menu->OnCastleButtonClicked(); },
            [&] { CastleBuildingController::Instance()->OpenCastleUpgradingScreen(); },
            [&] { menu->OnUtilitiesButtonClicked(); },
            [&] { menu->OnQuestsButtonClicked(); },
            [&] { menu->OnStreakButtonClicked(); },
            [&] { ForgeController::Instance()->OpenForgePanel(false); },
            [&] { PanelController::Instance()->OpenSinglePanel<ArenaProgressionPanel>(); },
            [&] { PanelController::Instance()->SetActivePanels({typeid(WeeklyLeaderboardPanel)}); },
            [&] { menu->OpenProfileInfo(); },
            [&] { StoreController::Instance()->OpenShop(); },
            [&] { ChainOfferPopUp::Instance()->Open(); },
            OpenPresentForSharing};
        for (const auto& open : ways) {
            open();
            RunningGame::PlayFor(0.6);
            for (const auto& popUp : SceneObject::FindAll<PopUp>()) popUp->Close();
            TopBarPanel::OpenMenuPanel();
            RunningGame::PlayFor(0.1);
        }
    }
    static void OpenPresentForSharing() {
        for (const auto& window : PopUpsOnDemand())
            if (window.UIName == AsyncUIType::SharePopupPanel)
                Instantiate(window.makeTemplate(), GameController::Instance()->MainMenuAsyncUIRoot())->SetActive(true);
    }

private:
    static inline const double usualStep = RunningGame::step;
};

TEST_F(TamperedSaves, BarNobodyFromTheMenu) {
    const std::string sound = SaveOfAVeteran();
    const int first = Setting("FIRST_ROUND", 0);
    for (int round = first; round < first + Setting("ROUNDS", 24); ++round) {
        SCOPED_TRACE(round);
        GameScene game([&](SaveController&) {
            auto save = FromText<GameData>(sound);
            Tamperer(round, 4 << round % 4).Change(save);
            Preferences::Device().DeleteAll();
            GameDataManager::Instance()->BeginWith(std::move(save), false);
        });
        OpenScreens();
        for (const std::string& error : TakeErrors()) EXPECT_TRUE(error.find("damaged") != error.npos) << error;
    }
}

}  // namespace
