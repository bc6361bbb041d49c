// The menu as the place to come back to: its ways, the quests, the streak and the profile.
#include "engine/draw/camera.h"
#include "engine/math/random.h"
#include "engine/text/rich_text.h"
#include "engine/ui/reach.h"
#include "engine/ui/ui_particles.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/arenas/daily_win_rewards_controller.h"
#include "home/progression/arenas/menu_daily_win_rewards_info_message.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/units_panel.h"
#include "home/result/chest_opening_panel.h"
#include "home/result/reward_old_users_controller.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "home/retention/forge/scrollable_forge_panel.h"
#include "home/retention/leaderboard/global_leaderboard_cell_view.h"
#include "home/retention/leaderboard/global_leaderboard_panel.h"
#include "home/retention/leaderboard/global_leaderboard_player_entry.h"
#include "home/retention/profile/icon_selection_panel.h"
#include "home/retention/profile/icon_unlock_condition_display_handler.h"
#include "home/retention/profile/profile_icon_entry.h"
#include "home/retention/profile/profile_info_panel.h"
#include "home/retention/quests/quest_controller.h"
#include "home/retention/quests/quests_bonus_item.h"
#include "home/retention/quests/quests_panel.h"
#include "home/retention/quests/ui_quest_item.h"
#include "home/retention/quests/ui_quests_handler.h"
#include "home/retention/streak/login_reward_item.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/retention/streak/login_streak_rewards_panel.h"
#include "home/store/iap/store_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_icon.h"
#include "player/career/profile_info_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/started_game.h"
#include "tests/scenes/way_back.h"
#include "ui/kit/icon.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

namespace {

class Hub : public StartScreen {
protected:
    using StartScreen::StartScreen;

    static Ref<PanelController> Panels() { return PanelController::Instance(); }
    static Ref<MenuPanel> Menu() { return Panels()->GetPanel<MenuPanel>(); }
    // As somebody who has played for some days.
    void PlayToHub() {
        ASSERT_TRUE(PlayToMenu());
        TutorialController::Instance()->tutorialIndex = 19;
        GameController::Instance()->playerStats.wins = 12;
        GameController::Instance()->playerStats.loses = 5;
        ArenaProgressionController::Instance()->currentArenaIndex = 2;
        UtilitiesController::Instance()->utilitiesAvailable = true;
        Panels()->SetActivePanels({typeid(MenuPanel)});
        Menu()->Close();
        Menu()->Open();
        Settle();
    }
    // Everything on the menu that can be touched keeps to its own place.
    static void ExpectNoOverlaps() {
        std::vector<Ref<SceneObject>> plates;
        for (int i = 0; i < Menu()->Object()->ChildCount(); ++i) {
            auto child = Menu()->Object()->Child(i);
            if (child->name == "Ways" || child->name == "Daily" || child->name == "Event")
                for (int k = 0; k < child->ChildCount(); ++k) plates.push_back(child->Child(k));
            else if ((child->Get<Graphic>() && !child->Get<UiParticles>()) || child->name == "BattlePlace")
                plates.push_back(child);
        }
        EXPECT_GE(plates.size(), 8u);
        ExpectApart(plates);
    }
    // Those of them that can be seen.
    static void ExpectApart(const std::vector<Ref<SceneObject>>& objects) {
        std::vector<std::pair<std::string, Rect>> plates;
        for (const auto& object : objects) {
            if (!object || !object->IsActiveInHierarchy()) continue;
            auto corners = object->Get<UiRect>()->WorldCorners();
            plates.emplace_back(object->name, Rect::FromCorners(corners[0].XY(), corners[2].XY()));
        }
        for (size_t i = 0; i < plates.size(); ++i)
            for (size_t k = i + 1; k < plates.size(); ++k) {
                const Rect &a = plates[i].second, &b = plates[k].second;
                const bool overlaps =
                    a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
                EXPECT_FALSE(overlaps) << plates[i].first << " and " << plates[k].first;
            }
    }
};

class HubOnTablet : public Hub {
protected:
    HubOnTablet() : Hub({1200, 900}) {}
};
class HubOnWideScreen : public Hub {
protected:
    HubOnWideScreen() : Hub({1680, 720}) {}
};

TEST_F(Hub, KeepsEverythingInItsPlace) {
    PlayToHub();
    KeepShot("hub_2_1");
    ExpectNoOverlaps();
}
TEST_F(HubOnTablet, KeepsEverythingInItsPlace) {
    PlayToHub();
    KeepShot("hub_4_3");
    ExpectNoOverlaps();
    Panels()->SetActivePanels({typeid(QuestsPanel)});
    Application::RunFrames(100, 0.05);
    KeepShot("quests_4_3");
    Panels()->SetActivePanels({typeid(ProfileInfoPanel)});
    Settle();
    KeepShot("profile_4_3");
}
// Their list moves sideways only: what lies below the window's edge is out of reach.
TEST_F(HubOnTablet, HasRoomForQuestsWhenTheWindowBecomesLower) {
    PlayToHub();
    Panels()->SetActivePanels({typeid(QuestsPanel)});
    Application::RunFrames(100, 0.05);
    Canvas::SetScreenSize({1600, 800});
    Settle();
    const auto quests = SceneObject::FindAll<UIQuestItem>();
    EXPECT_GE(quests.size(), 6u);
    for (const auto& quest : quests) EXPECT_GT(quest->Get<UiRect>()->WorldCorners()[0].y, 0);
}
TEST_F(HubOnWideScreen, KeepsEverythingInItsPlace) {
    PlayToHub();
    KeepShot("hub_21_9");
    ExpectNoOverlaps();
}

TEST_F(Hub, ShowsQuestsAndPaysForThem) {
    PlayToHub();
    auto quests = QuestController::Instance();
    EXPECT_TRUE(Menu()->questsButton->IsActive());
    Menu()->OnQuestsButtonClicked();
    Application::RunFrames(100, 0.05);
    KeepShot("quests_weekly");
    const auto timeLeft = Panels()->GetPanel<QuestsPanel>()->dailyQuestHandler->timeRemainingField;
    EXPECT_TRUE(RichText(timeLeft->Text(), 1).letters.ends_with(U'M'));
    EXPECT_TRUE(quests->GetQuestExtraData().dailiesSeen);

    const auto quest = quests->activeDailyQuests.front();
    quest->rewardType = RewardType::Coin;
    quest->rewardAmount = 40;
    quests->AddProgress(quest, quest->targetAmount, true);
    Panels()->SetActivePanels({typeid(MenuPanel)});
    Panels()->SetActivePanels({typeid(QuestsPanel)});
    Settle();
    KeepShot("quests_daily");
    const int before = CurrencyController::Instance()->GetAmount(CurrencyType::Coin);
    auto item = Panels()->GetPanel<QuestsPanel>()->dailyQuestHandler->quests.front();
    item->Get<Button>()->OnClicked({});
    EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Coin), before + quest->rewardAmount);
    Settle();
    KeepShot("quests_claimed");
    EXPECT_FALSE(item->Get<Button>()->isInteractable);
}

TEST_F(Hub, OpensTheChestsOfFinishedQuests) {
    PlayToHub();
    const auto quests = QuestController::Instance();
    for (const auto& quest : quests->activeDailyQuests) {
        quest->rewardType = RewardType::Chest;
        quest->rewardAmount = 2;  // the arena
        quests->AddProgress(quest, quest->targetAmount, true);
    }
    Menu()->OnQuestsButtonClicked();
    Application::RunFrames(160, 0.05);
    const auto window = Panels()->GetPanel<QuestsPanel>();
    const auto coins = [] { return CurrencyController::Instance()->GetAmount(CurrencyType::Coin); };
    for (const Ref<SceneObject> chest :
         {window->questsBonusItem->claimButton->Object(), window->dailyQuestHandler->quests.front()->Object()}) {
        const int before = coins(), left = quests->GetUnclaimedCompletedQuestAmount();
        RunningGame::Press(chest);
        Settle();
        EXPECT_TRUE(PanelController::IsOpen<ChestOpeningPanel>());
        EXPECT_TRUE(GoBackTo(chest));
        EXPECT_GT(coins(), before);
        EXPECT_EQ(quests->GetUnclaimedCompletedQuestAmount(), left - 1);
    }
}

TEST_F(Hub, LeadsToWhereAQuestIsDone) {
    using enum QuestType;
    PlayToHub();
    const auto quests = QuestController::Instance();
    quests->ToggleDailiesSeen(true);
    quests->ToggleWeekliesSeen(true);
    const auto bomber = CardController::Instance()->GetUnitCardData("Bomber");
    CardController::Instance()->UnlockSpecificCard(bomber);
    const auto isShopping = [] { return Tessaro::Internal::IAP::StoreController::Instance()->shopOpened; };
    const std::pair<QuestType, std::function<bool()>> ways[] = {
        {LevelUpUnit, PanelController::IsOpen<UnitsPanel>},
        {UpgradeCastlePart, PanelController::IsOpen<CastlePanel>},
        {LevelUpForge, PanelController::IsOpen<ScrollableForgePanel>},
        {OpenChest, isShopping},
        {SpendGems, isShopping},
        {WinWithSpecificUnit, [&] { return bomber->isEquipped || PanelController::IsOpen<UnitPanel>(); }},
        {WinBattle, PanelController::IsOpen<MenuPanel>}};
    for (const auto& [type, hasCome] : ways) {
        const auto quest = std::make_shared<QuestWithConditionId>();
        quest->questType = type;
        quest->targetAmount = 4;
        quest->conditionId = bomber->cardID;
        quests->activeDailyQuests.front() = quest;
        Panels()->SetActivePanels({typeid(QuestsPanel)});
        Settle();
        EXPECT_FALSE(hasCome()) << NameOf(type);
        RunningGame::Press(Panels()->GetPanel<QuestsPanel>()->dailyQuestHandler->quests.front());
        Settle();
        EXPECT_TRUE(hasCome()) << NameOf(type);
    }
}

TEST_F(Hub, ShowsQuestsThatPayPiecesOfCards) {
    PlayToHub();
    for (const auto& quest : QuestController::Instance()->activeDailyQuests) {
        quest->rewardType = RewardType::CardPieces;
        quest->rewardAmount = 8;
    }
    Panels()->SetActivePanels({typeid(QuestsPanel)});
    Application::RunFrames(100, 0.05);
    KeepShot("quests_pieces");
    for (const auto& item : Panels()->GetPanel<QuestsPanel>()->dailyQuestHandler->quests) {
        EXPECT_TRUE(item->wildCardsReward->IsActive());
        EXPECT_EQ(item->wildCardsRewardAmount->Text(), "8");
    }
}

TEST_F(Hub, OpensTheCalendarAndSavesStreaks) {
    PlayToHub();
    auto streak = LoginStreakController::Instance();
    streak->OpenFromMenu();
    Settle();
    KeepShot("streak_first_day");
    streak->dailyLoginPopup->Close();
    Settle();
    streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() - TimeSpan::FromDays(1));
    streak->SetUIAndOpenPopUpIfNewDay(false);
    Settle();
    EXPECT_FALSE(streak->dailyLoginPopup->isOpen);
    Menu()->Close();
    Menu()->Open();
    Settle();
    KeepShot("streak_claim");
    ASSERT_TRUE(streak->dailyLoginPopup->isOpen);
    streak->ClaimReward();
    Settle();
    KeepShot("streak_reward");
    LoginStreakRewardsPanel::Instance->SetPositionAndPlay({});
    const auto points = Panels()->GetPanel<ForgeExpParticlePanel>()->singleExpPI;
    EXPECT_TRUE(points->IsFlying());
    EXPECT_EQ(points->Place().Position().XY(), Camera::Main()->WorldToScreen({}));
    EXPECT_EQ(streak->streak, 0);

    Panels()->CloseSinglePanel<LoginStreakRewardsPanel>();
    streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() - TimeSpan::FromDays(2));
    Menu()->Close();
    Menu()->Open();
    Settle();
    KeepShot("streak_freeze");
    EXPECT_TRUE(streak->freezeController->saveYourStreakPopup->isOpen);
    const auto price = streak->freezeController->gemCostText;
    EXPECT_NE(price->GetColor(), Color::White()) << "there are no gems for it";
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Gems, 5000, PlacementType::None);
    Settle();
    EXPECT_EQ(price->GetColor(), Color::White());
}

TEST_F(Hub, LeavesTheCalendarToItsButtonInTheFirstArena) {
    PlayToHub();
    ArenaProgressionController::Instance()->currentArenaIndex = 0;
    auto streak = LoginStreakController::Instance();
    streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() - TimeSpan::FromDays(1));
    Menu()->Close();
    Menu()->Open();
    Settle();
    KeepShot("streak_first_arena");
    EXPECT_FALSE(streak->dailyLoginPopup->isOpen);
    RunningGame::Press(Menu()->streakButton);
    Settle();
    EXPECT_TRUE(IsInReach(*streak->claimButton));
}

// The number on the menu's button and in the calendar: days on which there was something to fetch.
TEST_F(Hub, CountsDaysInARow) {
    PlayToHub();
    auto streak = LoginStreakController::Instance();
    const auto count = streak->streakTextOnMenuButton;
    EXPECT_FALSE(count->Object()->IsActiveInHierarchy()) << "the first reward comes tomorrow";
    for (const char* day : {"1", "2", "3"}) {
        streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() - TimeSpan::FromDays(1));
        streak->SetUIAndOpenPopUpIfNewDay();
        EXPECT_EQ(count->Text(), day);
        streak->ClaimReward();
        Settle();
        EXPECT_EQ(count->Text(), day) << "fetched";
    }
}

// The card of the day is larger than the others, and that of the seventh the largest of all.
TEST_F(Hub, HasRoomForEachDayOfTheCalendar) {
    PlayToHub();
    auto streak = LoginStreakController::Instance();
    for (int day = 1; day <= 7; ++day) {
        streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() - TimeSpan::FromDays(1));
        streak->SetUIAndOpenPopUpIfNewDay();
        streak->SetUIAndOpenPopUpIfNewDay();  // and again later that day
        Settle();
        KeepShot("streak_day_" + std::to_string(day));
        EXPECT_TRUE(IsInReach(*streak->claimButton));
        std::vector<Ref<SceneObject>> plates{streak->dayText->Object()->Parent(), streak->claimButton,
                                             streak->specialRewardItem->Object()};
        for (const auto& item : streak->loginRewardItems) plates.push_back(item->Object());
        ExpectApart(plates);
        ExpectApart({streak->claimButton, streak->previewButton});
    }
}

TEST_F(Hub, CrossesOutAMissedDayOfTheCalendar) {
    PlayToHub();
    auto streak = LoginStreakController::Instance();
    for (int day = 0; day < 2; ++day) {
        streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc() - TimeSpan::FromDays(1));
        streak->SetUIAndOpenPopUpIfNewDay();
        Settle();
    }
    KeepShot("streak_missed");
    const auto& days = streak->loginRewardItems;
    EXPECT_FALSE(days[0]->lockItem->IsActive());
    EXPECT_TRUE(days[0]->unclaimedImage->IsActive());
    EXPECT_FALSE(days[1]->unclaimedImage->IsActive());
    for (size_t day = 0; day < 3; ++day)
        EXPECT_EQ(days[day]->iconImage->Look().grayscalePower > 0, day == 2) << "only what is still to come is grey";
}

TEST_F(Hub, TellsWhoThePlayerIs) {
    PlayToHub();
    ProfileInfoController::Instance()->CheckForNewProfileIconUnlocks();
    Menu()->OpenProfileInfo();
    Settle();
    auto profile = Panels()->GetPanel<ProfileInfoPanel>();
    profile->ToggleDropdown();
    Settle();
    KeepShot("profile");
    EXPECT_EQ(profile->winRateField->Text(), "70.6%");
    profile->OpenIconSelection();
    Settle();
    auto faces = Panels()->GetPanel<IconSelectionPanel>();
    RunningGame::Press(faces->entries.back());
    Settle();
    KeepShot("profile_faces");
    EXPECT_TRUE(faces->iconUnlockConditionDisplayHandler->Object()->IsActive());
    RunningGame::Press(faces->entries[1]);
    for (const auto& face : {Menu()->profileIcon, profile->profileIcon}) EXPECT_EQ(face->cachedId, "king");
    EXPECT_EQ(SaveController::Instance()->Load<std::string>("EquippedIcon", false), "king");
    faces->ForceClose();
    EXPECT_TRUE(ProfileInfoController::Instance()->GetNewlyUnlockedIcons().empty());
}

TEST_F(Hub, RanksThePlayerAmongAllOfTheWorld) {
    PlayToHub();
    service.SetFault(StandIn::Fault::ServerError);
    Menu()->OpenGlobalLeaderboard();
    const auto ranking = Panels()->GetPanel<GlobalLeaderboardPanel>();
    EXPECT_TRUE(ranking->loadingParent->IsActive());
    ASSERT_TRUE(PlayUntil([&] { return ranking->errorParent->IsActive(); }));
    Settle();
    KeepShot("ranking_trouble");
    service.SetFault(StandIn::Fault::None);
    RunningGame::Press(ranking->errorParent->GetInChildren<Button>());
    ASSERT_TRUE(PlayUntil([&] { return ranking->aroundPlayerParent->IsActive(); }));
    Settle();
    KeepShot("ranking");
    EXPECT_EQ(ranking->playerEntry->rankNameText->Text(), "Recruit");
    EXPECT_TRUE(ranking->topLeaderboardParent->IsActive());
    const auto rows = ranking->aroundPlayerParent->GetAllInChildren<GlobalLeaderboardCellView>();
    EXPECT_LT(rows.size(), 12u);
    const std::string name = GameController::Instance()->GetPlayerName();
    EXPECT_TRUE(std::ranges::any_of(rows, [&](auto& row) { return row->playerNameField->Text() == name; }));

    // One of the best needs no second list.
    ArenaProgressionController::Instance()->currentTrophies = 9999;
    ranking->OnRetryButtonClicked();
    ASSERT_TRUE(PlayUntil([&] { return ranking->aroundPlayerParent->IsActive(); }));
    Settle();
    KeepShot("ranking_best");
    EXPECT_FALSE(ranking->topLeaderboardParent->IsActive());
}

TEST_F(Hub, GivesTheNextChestMoreRoom) {
    PlayToHub();
    auto chests = MenuDailyWinRewardsTracker::Instance();
    KeepShot("chests_next");
    const auto width = [&](size_t i) { return chests->dailyWinRewardItems[i]->Get<UiRect>()->Size().x; };
    EXPECT_FLOAT_EQ(width(0), 130);
    for (size_t i = 1; i < 5; ++i) EXPECT_FLOAT_EQ(width(i), 80) << i;
}

TEST_F(Hub, RemindsWhoFightsOnWithoutChests) {
    PlayToHub();
    auto chests = MenuDailyWinRewardsTracker::Instance();
    DailyWinRewardsController::Instance()->claimedToday = 5;
    DailyWinRewardsController::Instance()->arenaIndex = 2;
    chests->SetData();
    chests->infoMessage->OnClick();
    Settle();
    KeepShot("chests_over");
    EXPECT_TRUE(chests->descriptionField->Text().starts_with("New chests in "));
    ExpectApart({chests->descriptionField->Object(), chests->rvRefreshButton, Menu()->starterPackButton});
    RunningGame::Press(Menu()->battleButton);
    Settle();
    EXPECT_FALSE(chests->infoMessage->shown) << "over the window";
    KeepShot("chests_reminder");
    const auto reminder = MainMenuController::Instance()->resetDailyPopUp;
    ASSERT_TRUE(reminder->isOpen);
    const auto buttons = reminder->Object()->GetAllInChildren<Tessaro::Button>();
    RunningGame::Press(buttons.back());  // the next five
    Settle();
    EXPECT_FALSE(reminder->isOpen);
    EXPECT_FALSE(chests->allRewardsLocked);
    EXPECT_EQ(DailyWinRewardsController::Instance()->RemainingToday(), 5);
}

TEST_F(Hub, ThanksPlayersOfOlderVersionsOnce) {
    PlayToHub();
    auto thanks = RewardOldUsersController::Instance();
    EXPECT_FALSE(thanks->OfferPresent());
    Preferences::Device().SetString(RewardOldUsersController::OldSaveKey, "{}");
    EXPECT_TRUE(thanks->OfferPresent());
    Settle();
    KeepShot("old_players");
    const int before = CurrencyController::Instance()->GetAmount(CurrencyType::Gems);
    RunningGame::Press(thanks->OldUsersRewardPopUp->Object()->GetAllInChildren<Tessaro::Button>().back());
    EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Gems), before + 1000);
    EXPECT_FALSE(thanks->OfferPresent());
}

}  // namespace
