// What comes up by itself waits for the player: it never lies over a window, nor under a finger.
#include "home/shell/agenda.h"

#include "engine/ui/reach.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/cashier.h"
#include "home/result/chest_opening_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/shell/top_bar_panel.h"
#include "home/shell/top_bar_panel_iap.h"
#include "home/store/offers/starter_pack_controller.h"
#include "player/career/game_controller.h"
#include "player/career/player_stats.h"
#include "player/lessons/tutorial_controller.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/started_game.h"
#include "ui/panel_controller.h"
#include "ui/way_out.h"

namespace {

class AgendaInMenu : public StartScreen {
protected:
    AgendaInMenu() : StartScreen({1000, 500}) {}

    void SetUp() override {
        ASSERT_TRUE(PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); }));
        auto save = SaveController::Instance();
        save->Save("CurrentArenaIndex", false, 3);
        save->Save("TutorialIndex", false, MenuLesson::Over + 1);
        save->Save("PlayerStats", false, PlayerStats::SaveData{.wins = 3, .losses = 1, .gameAmount = 4});
        ASSERT_TRUE(PlayToMenu());
        PopUpController::Instance()->showEveryN = 1;
        Settle();
    }
    static void AskForAnOffer() { PopUpController::Instance()->ShowAfterBattle(); }
    static bool IsOfferOpen() { return PopUpController::Instance()->IsPopUpOpen(); }
    // Into another screen and back.
    static void Visit() {
        RunningGame::Press(MenuPanel::Instance->unitsButton);
        RunningGame::PlayFor(1);
        RunningGame::Press(PanelController::Find<TopBarPanel>()->homeButton, 1 / 60.);
    }
    static bool IsBattleInReach() { return IsInReach(*MenuPanel::Instance->battleButton->Object()); }
};

TEST_F(AgendaInMenu, OffersWaitForARest) {
    Tap({0, 0});
    AskForAnOffer();
    RunningGame::PlayFor(3.5);
    EXPECT_FALSE(IsOfferOpen()) << "the battle button was in reach before";
    Tap({0, 0});
    RunningGame::PlayFor(3.5);
    EXPECT_FALSE(IsOfferOpen()) << "the player is still busy";
    EXPECT_TRUE(RunningGame::PlayUntil(1, IsOfferOpen));
}

TEST_F(AgendaInMenu, OffersComeBeforeTheBattleButton) {
    for (int visits = 0; visits < 6 && !IsOfferOpen(); ++visits) {
        Visit();
        int framesInReach = 0;
        for (int i = 0; i < 60 && !IsOfferOpen(); ++i) {
            RunningGame::PlayFor(RunningGame::step);
            framesInReach += IsBattleInReach();
        }
        EXPECT_TRUE(framesInReach == 0 || !IsOfferOpen()) << framesInReach;
    }
    EXPECT_TRUE(IsOfferOpen());
}

TEST_F(AgendaInMenu, OffersLeaveTheMenuToALesson) {
    auto lessons = TutorialController::Instance();
    lessons->tutorialIndex = MenuLesson::FirstBlock;
    lessons->SetTutorial();
    for (int visits = 0; visits < 6; ++visits) {
        Visit();
        RunningGame::PlayFor(1);
        EXPECT_TRUE(lessons->IsPointingOut() && !IsOfferOpen()) << "after visit " << visits;
        RefuseOffers();
    }
}

// As when the forge has brought something new.
TEST_F(AgendaInMenu, OffersWaitForALessonAboutWhatHasJustBeenShown) {
    auto conclusion = ConclusionController::Instance();
    auto lessons = TutorialController::Instance();
    conclusion->ToggleMenuTouchBlocker(true);
    AskForAnOffer();
    lessons->ExposeCustomObject(MenuPanel::Instance->utilitiesButton, PointerPosition::right, 190);
    RunningGame::PlayFor(1);
    conclusion->ToggleMenuTouchBlocker(false);
    RunningGame::PlayFor(1);
    EXPECT_TRUE(lessons->IsPointingOut());
    EXPECT_FALSE(IsOfferOpen());
}

// Also while the forge counts a few points, for which nobody has to wait.
TEST_F(AgendaInMenu, ForgottenChestsComeBeforeTheBattleButton) {
    RunningGame::Press(MenuPanel::Instance->unitsButton);
    RunningGame::PlayFor(1);
    ForgeController::Instance()->StoreExp();
    Cashier::Hand(Reward::ChestOf(Chests::ChestType::Gold, 3), {PlacementType::None});
    RunningGame::Press(PanelController::Find<TopBarPanel>()->homeButton, 1 / 60.);
    int framesInReach = 0;
    EXPECT_TRUE(RunningGame::PlayUntil(5, [&] {
        framesInReach += IsBattleInReach();
        return PanelController::IsOpen<ChestOpeningPanel>();
    }));
    EXPECT_EQ(framesInReach, 0);
}

TEST_F(AgendaInMenu, ChestsThatArriveWhileOthersAreOpenedComeAfterThem) {
    const auto screen = PanelController::Find<ChestOpeningPanel>();
    const auto isOpen = [=] { return screen->isOpen; };
    Cashier::Hand(Reward::ChestOf(Chests::ChestType::Gold, 3), {PlacementType::None});
    ASSERT_TRUE(RunningGame::PlayUntil(5, isOpen));
    RunningGame::PlayFor(1);
    Cashier::Hand(Reward::ChestOf(Chests::ChestType::Silver, 3), {PlacementType::None});
    RunningGame::PlayFor(1);
    screen->ForceClose();
    EXPECT_TRUE(RunningGame::PlayUntil(5, isOpen));
    RunningGame::PlayFor(1);
    EXPECT_EQ(screen->chestsHolder->Object()->ChildCount(), 1);
    screen->ForceClose();
    EXPECT_FALSE(RunningGame::PlayUntil(3, isOpen)) << "all have been seen";
}

TEST_F(AgendaInMenu, TheStarterPackComesOnceAStart) {
    int shown = 0;
    for (int visits = 0; visits < 8; ++visits) {
        Visit();
        RunningGame::PlayFor(0.5);
        shown += StarterPackController::Instance->popUp->isOpen;
        RefuseOffers();
        RunningGame::PlayFor(0.5);
    }
    EXPECT_EQ(shown, 1);
}

// Nor under an offer.
TEST_F(AgendaInMenu, WhatIsShownOnItMayKeepTouchesAway) {
    auto conclusion = ConclusionController::Instance();
    EXPECT_TRUE(IsBattleInReach());
    conclusion->ToggleMenuTouchBlocker(true);
    AskForAnOffer();
    RunningGame::PlayFor(6);
    EXPECT_FALSE(IsBattleInReach());
    EXPECT_FALSE(IsOfferOpen());
    conclusion->ToggleMenuTouchBlocker(false);
    EXPECT_TRUE(conclusion->continueConclusion);
    EXPECT_TRUE(RunningGame::PlayUntil(0.5, IsOfferOpen));
    RefuseOffers();
    RunningGame::PlayFor(0.5);
    EXPECT_TRUE(IsBattleInReach());
}

TEST_F(AgendaInMenu, WhoLackedGemsIsOfferedTheirStreakAgain) {
    auto streak = LoginStreakController::Instance();
    streak->streak = 2;
    SaveController::Instance()->Save("Streak", false, 2);
    streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() - TimeSpan::FromDays(2));
    const auto offer = streak->freezeController->saveYourStreakPopup;
    const auto isOffered = [=] { return offer->isOpen; };
    Visit();
    ASSERT_TRUE(RunningGame::PlayUntil(1, isOffered));
    RunningGame::PlayFor(1);
    RunningGame::Press(streak->freezeController->gemCostText);
    RunningGame::PlayFor(1);
    EXPECT_TRUE(PanelController::IsOpen<TopBarPanelIAP>());
    EXPECT_FALSE(offer->isOpen);
    RunningGame::Press(WayOut::Nearest());
    EXPECT_TRUE(RunningGame::PlayUntil(1, isOffered)) << "there may be more gems now";
    RunningGame::PlayFor(1);
    RunningGame::Press(offer->closeButton);
    RunningGame::PlayFor(1);
    Visit();
    EXPECT_FALSE(RunningGame::PlayUntil(1, isOffered));
}

// Whoever has opened them.
TEST_F(AgendaInMenu, NothingComesUpOverAWindow) {
    const std::pair<const char*, std::function<void()>> windows[] = {
        {"no chest this time", [] { MainMenuController::Instance()->resetDailyPopUp->Open(); }},
        {"name", [] { GameController::Instance()->OpenNameChange(); }},
        {"share", [] { GameController::Instance()->OnShareButtonClick(); }},
        {"settings", [] { MenuPanel::Instance->OnSettingsButtonClicked(); }},
        {"calendar", [] { MenuPanel::Instance->OnStreakButtonClicked(); }},
        {"news", [] { RunningGame::Press(MenuPanel::Instance->Object()->Child("info")); }}};
    for (const auto& [name, open] : windows) {
        open();
        RunningGame::PlayFor(0.5);
        AskForAnOffer();
        RunningGame::PlayFor(6);
        EXPECT_FALSE(IsOfferOpen()) << name;
        KeepShot(std::string("agenda_waits_for_") + name);
        RunningGame::Press(WayOut::Nearest());
        EXPECT_TRUE(RunningGame::PlayUntil(1, IsOfferOpen)) << name;
        RefuseOffers();
        RunningGame::PlayFor(0.5);
    }
}

}  // namespace
