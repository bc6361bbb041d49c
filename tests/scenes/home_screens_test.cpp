// The screens between two battles, and those of a battle, on all kinds of devices.
#include "devtools/debug_controller.h"
#include "field/battle/battle_controller.h"
#include "home/match/finding_match_panel.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/arenas/arena_progression_panel.h"
#include "home/progression/arenas/daily_win_rewards_controller.h"
#include "home/progression/arenas/menu_daily_win_rewards_info_message.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/progression/utilities/utilities_tab_switcher.h"
#include "home/result/reward_old_users_controller.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/leaderboard/global_leaderboard_panel.h"
#include "home/retention/leaderboard/weekly_leaderboard_panel.h"
#include "home/retention/profile/icon_selection_panel.h"
#include "home/retention/profile/profile_info_panel.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/shell/settings_language_handler.h"
#include "home/shell/settings_panel.h"
#include "home/shell/top_bar_panel.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/scenes/every_device.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

namespace {

class HomeScreens : public EveryDevice {
protected:
    static Ref<PanelController> Panels() { return PanelController::Instance(); }
    static Ref<MenuPanel> Menu() { return Panels()->GetPanel<MenuPanel>(); }
    static void GoHome() {
        for (const auto& popUp : SceneObject::FindAll<PopUp>()) popUp->Close();
        TopBarPanel::OpenMenuPanel();
        RefuseOffers();
        Settle();
    }

    static void PlayToHome() {
        ASSERT_TRUE(PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); }));
        SaveController::Instance()->Save("CurrentArenaIndex", false, 4);
        SaveController::Instance()->Save("TutorialIndex", false, TutorialController::LastStep + 1);
        ASSERT_TRUE(PlayToMenu());
        auto money = CurrencyController::Instance();
        for (CurrencyType type : {CurrencyType::Coin, CurrencyType::Wood, CurrencyType::Gems})
            money->ChangeAmount(type, 25000, PlacementType::None);
        auto utilities = UtilitiesController::Instance();
        utilities->MakeUtilitiesAvailable();
        utilities->UnlockNewlyAddedUtilities(9);
        GoHome();
    }

    static void SeeUnits() {
        auto cards = CardController::Instance();
        cards->AddPieces("Scout", 12);
        Menu()->OnUnitsButtonClicked();
        Settle();
        See("units");
        for (const char* unit : {"Scout", "InsectMaster", "Pyro"}) {
            Panels()->OpenSinglePanel<UnitPanel>();
            Panels()->GetPanel<UnitPanel>()->SetData(cards->GetUnitCardData(std::string(unit)));
            Settle();
            See(std::string("unit_") + unit);
        }
        Panels()->GetPanel<UnitPanel>()->SetData(cards->GetUnitCardData(std::string("Scout")));
        Panels()->GetPanel<UnitPanel>()->OnABLevelUpClicked();
        Settle();
        See("unit_level_up");
        Panels()->GetPanel<UnitLevelUpPanel>()->OnOneLevelUpgradeButtonClicked();
        Settle();
        See("unit_training");
        GoHome();
    }
    static void SeeCastle() {
        Menu()->OnCastleButtonClicked();
        Settle();
        See("castle");
        CastleBuildingController::Instance()->OpenCastleUpgradingScreen();
        Settle();
        See("castle_upgrades");
        const auto works = TimedCastleBuildingController::Instance();
        works->SetBuildingProgress({12, 0}, 16);  // takes hours
        works->OpenInfoForInProgress(0, {12, 0}, 0);
        Settle();
        See("castle_works");
        GoHome();
    }
    static void SeeUtilities() {
        Menu()->OnUtilitiesButtonClicked();
        auto tabs = Panels()->GetPanel<UtilitiesPanel>()->Get<UtilitiesTabSwitcher>();
        for (int tab = 0; tab < 3; ++tab) {
            tabs->OnTabSelected(tab);
            Settle();
            See("items_" + std::to_string(tab));
        }
        GoHome();
    }
    static void SeeRewards() {
        Menu()->OnQuestsButtonClicked();
        See("quests_new");  // for a moment
        Application::RunFrames(100, 0.05);
        See("quests");
        GoHome();
        Menu()->OnStreakButtonClicked();
        Settle();
        See("streak");
        GoHome();
        const auto streak = LoginStreakController::Instance();
        streak->streak = 0;
        streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() - TimeSpan::FromDays(2));
        Menu()->OnStreakButtonClicked();
        Settle();
        See("streak_at_stake");
        GoHome();
        ForgeController::Instance()->OpenForgePanel(false);
        Settle();
        See("forge");
        GoHome();
        ForgePassController::Instance()->OnForgePassPurchased();
        See("home_with_pass");
        ForgeController::Instance()->OpenForgePanel(false);
        Settle();
        See("forge_with_pass");
        GoHome();
        Panels()->OpenSinglePanel<ArenaProgressionPanel>();
        Settle();
        See("arenas");
        Panels()->CloseSinglePanel<ArenaProgressionPanel>();
        Panels()->SetActivePanels({typeid(WeeklyLeaderboardPanel)});
        Settle();
        See("race", Others::Present);
        Menu()->OpenGlobalLeaderboard();
        const auto ranking = Panels()->GetPanel<GlobalLeaderboardPanel>();
        EXPECT_TRUE(PlayUntil([&] { return ranking->aroundPlayerParent->IsActive(); }));
        See("ranking", Others::Present);
        GoHome();
        auto chests = MenuDailyWinRewardsTracker::Instance();
        DailyWinRewardsController::Instance()->claimedToday = 5;
        chests->SetData();
        chests->infoMessage->Show();
        Settle();
        See("chests_info");
        MainMenuController::Instance()->resetDailyPopUp->Open();
        Settle();
        See("chests_reminder");
        chests->OnRefreshDailiesClicked();  // or it comes up before the battle, too
        GoHome();
        RewardOldUsersController::Instance()->OldUsersRewardPopUp->Open();
        Settle();
        See("old_players");
        GoHome();
    }
    static void SeePlayer() {
        Menu()->OpenProfileInfo();
        Settle();
        See("profile");
        Panels()->GetPanel<ProfileInfoPanel>()->OpenIconSelection();
        Settle();
        See("faces");
        Panels()->GetPanel<IconSelectionPanel>()->ForceClose();
        GoHome();
        GameController::Instance()->OpenNameChange();
        Settle();
        See("name");
        GameController::Instance()->CloseNameChange();
        Menu()->OnSettingsButtonClicked();
        Settle();
        See("settings");
        auto languages = SceneObject::Find<SettingsLanguageHandler>();
        languages->languageSelectionWindow->SetActive(true);
        languages->Init();
        Settle();
        KeepShot("languages");  // each is named in its own letters
        languages->languageSelectionWindow->SetActive(false);
        Panels()->GetPanel<SettingsPanel>()->ForceClose();
        GoHome();
    }
    static void SeeBattle() {
        DebugController::isSpeedUp = true;
        auto match = MainMenuController::Instance();
        match->PlayGameFromMainButton();
        See("search", Others::Present);
        const auto fastUntil = [](auto condition) {
            for (int i = 0; i < 600 && !condition(); ++i) Application::RunFrames(1, 0.05);
        };
        fastUntil([&] { return !match->foundOpponentName.empty(); });
        See("found", Others::Present);
        auto battle = BattleController::Instance();
        fastUntil([&] { return battle->matchStarted && battle->canSelectPlayerUnit; });
        DebugController::isSpeedUp = false;
        See("battle", Others::Present);
        Menu()->OnSettingsButtonClicked();
        Settle();
        See("battle_settings", Others::Present);
    }
};

TEST_P(HomeScreens, HaveRoomForTranslatedTexts) {
    PlayToHome();
    if (HasFatalFailure()) return;
    See("home");
    SeeUnits();
    SeeCastle();
    SeeUtilities();
    SeeRewards();
    SeePlayer();
    SeeBattle();
}
INSTANTIATE_TEST_SUITE_P(Devices, HomeScreens, testing::ValuesIn(Devices()));

}  // namespace
