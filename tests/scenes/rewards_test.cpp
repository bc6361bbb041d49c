// What the player wins, and what they do with it.
#include "core/sound_players/sound_controller.h"
#include "engine/ui/reach.h"
#include "field/battlefield/map_controller.h"
#include "field/castle/drive/castle_movement.h"
#include "field/castle/drive/castle_wheel.h"
#include "home/progression/arenas/ap_arena_item.h"
#include "home/progression/arenas/arena_milestone_point.h"
#include "home/progression/arenas/arena_progression_panel.h"
#include "home/progression/arenas/daily_win_rewards_controller.h"
#include "home/progression/arenas/menu_arena_progress_tracker.h"
#include "home/progression/arenas/rank_up_panel.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cards/chest_reward_manager.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/unit_upgrading_panel.h"
#include "home/result/card_rewards_panel.h"
#include "home/result/chest_opening_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "home/retention/leaderboard/animated_weekly_leaderboard_panel.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/leaderboard/wlb_player_item.h"
#include "home/shell/top_bar_panel.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "tests/engine/app/hand.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/started_game.h"
#include "ui/motion/ui_path_slider.h"
#include "ui/motion/ui_upgrade_flash.h"
#include "ui/panel_controller.h"

namespace {

class Rewards : public StartScreen {
protected:
    explicit Rewards(Vec2 size = {1000, 500}) : StartScreen(size) {}

    // What the save holds when the menu begins.
    void Remember(int trophies, int arena, const ArenaProgressConclusionData::SaveData& way,
                  const GameConclusionData::SaveData& battle) {
        ASSERT_TRUE(PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); }));
        auto save = SaveController::Instance();
        save->Save("CurrentTrophies", false, trophies);
        save->Save("CurrentArenaIndex", false, arena);
        save->Save("HighestTrophyCount", false, way.previousTrophiesInArena);
        save->Save("ActiveArenaProgressConclusionData", false, way);
        save->Save("BattleConclusion", true, battle);
        save->Save("TutorialIndex", false, TutorialController::LastStep + 1);
    }
    void OpenMenu(int coins = 0, int gems = 0) {
        ASSERT_TRUE(PlayToMenu());
        TutorialController::Instance()->tutorialIndex = TutorialController::LastStep + 1;
        panels = PanelController::Instance();
        cards = CardController::Instance();
        auto money = CurrencyController::Instance();
        money->ChangeAmount(CurrencyType::Coin, coins, PlacementType::None);
        money->ChangeAmount(CurrencyType::Gems, gems, PlacementType::None);
    }
    template <class T>
    Ref<T> Panel() {
        return panels->GetPanel<T>();
    }

    void ShowScreens(const std::string& shape) {
        OpenMenu(5000, 700);
        KeepShot("rewards_menu" + shape);
        for (const char* unit : {"Bomber", "Crow", "Breacher", "Vulcany"})
            cards->GetUnitCardData(unit)->UpdateUnlocked(true);
        cards->AddPieces("Scout", 12);
        cards->AddPieces("Vulcany", 2);
        Panel<MenuPanel>()->OnUnitsButtonClicked();
        Settle();
        KeepShot("units" + shape);
        panels->OpenSinglePanel<UnitPanel>();
        Panel<UnitPanel>()->SetData(cards->GetUnitCardData("Scout"));
        const auto isWayOutOnCorner = [page = Panel<UnitPanel>()] {
            const Vec2 corner = page->Get<UiRect>()->WorldCorners()[2].XY();
            return page->backButton->Get<UiRect>()->ContainsWorldPoint(corner);
        };
        EXPECT_FALSE(isWayOutOnCorner()) << "it slides there";
        Settle();
        KeepShot("unit_page" + shape);
        EXPECT_TRUE(isWayOutOnCorner());
        Panel<UnitPanel>()->OnABLevelUpClicked();
        Settle();
        KeepShot("unit_level_up" + shape);
        Panel<UnitLevelUpPanel>()->OnOneLevelUpgradeButtonClicked();
        Settle();
        KeepShot("unit_training" + shape);
        Panel<UnitUpgradingPanel>()->ForceClose();
        panels->SetActivePanels({typeid(MenuPanel)});
        Settle();

        panels->OpenSinglePanel<ArenaProgressionPanel>();
        Settle();
        KeepShot("arena_map" + shape);
        panels->CloseSinglePanel<ArenaProgressionPanel>();

        auto chests = ChestController::Instance();
        chests->OpenChest(Chests::ChestType::Gold, 2);
        chests->OpenChest(Chests::ChestType::Magical, 2);
        chests->ShowChestOpening();
        Application::RunFrames(36, 0.05);
        KeepShot("chest_closed" + shape);
        Application::RunFrames(18, 0.05);
        KeepShot("chest_bursts" + shape);
        EXPECT_FALSE(Panel<ChestOpeningPanel>()->tapToContinueText->IsActive());
        Tap({});  // shows all at once
        Application::RunFrames(30, 0.05);
        KeepShot("chest_open" + shape);
        float middle = 0;
        for (const auto& chest : Panel<ChestOpeningPanel>()->chestsHolder->Object()->Children())
            middle += chest->transform.Position().x / 2;
        EXPECT_NEAR(middle, Canvas::ScreenSize().x / 2, 1) << "both stand side by side in the end";
        EXPECT_TRUE(Panel<ChestOpeningPanel>()->tapToContinueText->IsActive());
        for (const auto& card : Panel<ChestOpeningPanel>()->rewardUnitItems) EXPECT_EQ(card->group->opacity, 1);
        const auto& wildCards = Panel<ChestOpeningPanel>()->wildCardsItem;
        wildCards->Object()->SetActive(true);
        const auto colourfulness = [&] {
            const Vec2 middle = MiddleOf(*wildCards->iconRect->Object());
            const Color32 seen = Seen().At(int(middle.x), int(Canvas::ScreenSize().y - middle.y));
            return std::max({seen.r, seen.g, seen.b}) - std::min({seen.r, seen.g, seen.b});
        };
        const int before = colourfulness();
        wildCards->TurnToGray();
        EXPECT_LT(colourfulness(), before / 2);
        KeepShot("chest_grey" + shape);
        Tap({});  // and closes
        EXPECT_FALSE(Panel<ChestOpeningPanel>()->isOpen);
        Settle();
        Panel<CardRewardsPanel>()->SetData({{cards->GetUnitCardData("Crow"), 8}, {cards->GetUnitCardData("Scout"), 3}});
        panels->OpenSinglePanel<CardRewardsPanel>();
        Settle();
        KeepShot("card_rewards" + shape);
        Panel<CardRewardsPanel>()->ClosePanel();
        Settle();
        std::vector<CardValuePair> everybody;
        for (const auto& card : cards->GetUnitsCardsData())
            if (everybody.size() < 13) everybody.push_back({card, 40});
        Panel<CardRewardsPanel>()->SetData(everybody);
        panels->OpenSinglePanel<CardRewardsPanel>();
        Application::RunFrames(60, 0.05);
        KeepShot("card_rewards_many" + shape);
        for (const auto& card : Panel<CardRewardsPanel>()->cardHolder->Children()) {
            const auto corners = card->Get<UiRect>()->WorldCorners();
            EXPECT_TRUE(corners[0].x >= 0 && corners[2].x <= Canvas::ScreenSize().x) << "out of sight";
        }
        Panel<CardRewardsPanel>()->ClosePanel();
        auto conclusion = ConclusionController::Instance();
        conclusion->Start(conclusion->ShowUnlockCard(cards->GetUnitCardData("Vulcany")));
        Settle();
        KeepShot("new_unit" + shape);
    }

    Ref<PanelController> panels;
    Ref<CardController> cards;
};

class RewardsInPictures : public Rewards {
protected:
    RewardsInPictures() : Rewards({1600, 800}) {}
};

class RewardsOnATablet : public Rewards {
protected:
    RewardsOnATablet() : Rewards({1200, 900}) {}
};

class RewardsOnAWideScreen : public Rewards {
protected:
    RewardsOnAWideScreen() : Rewards({1290, 540}) {}
};

TEST_F(RewardsInPictures, HaveTheirScreens) { ShowScreens(""); }
TEST_F(RewardsOnATablet, HaveTheirScreens) { ShowScreens("_4_3"); }

TEST_F(RewardsInPictures, LieOnTheWayThatTheCastleHasCome) {
    Remember(520, 2, {}, {});
    OpenMenu();
    panels->OpenSinglePanel<ArenaProgressionPanel>();
    Settle();
    KeepShot("arena_map_on_the_way");
    const auto map = Panel<ArenaProgressionPanel>();
    const auto castle = map->arenas[2]->castleHandle;
    const Vec2 place = castle->Place().Position().XY();
    const Vec2 reached = map->arenas[2]->pathSlider->GetPositionOnThePath(220 / 300.f);
    EXPECT_LT(Distance(place, reached), 1);
    EXPECT_GT(place.x, map->arenas[2]->Place().Position().x) << "beyond the middle of the island";
}

TEST_F(RewardsOnAWideScreen, LieOnEveryIslandInSight) {
    Remember(3000, 11, {}, {});
    OpenMenu();
    panels->OpenSinglePanel<ArenaProgressionPanel>();
    Settle();
    const auto map = Panel<ArenaProgressionPanel>();
    const auto look = [&] {
        for (const auto& island : map->arenas) {
            const auto corners = island->Get<UiRect>()->WorldCorners();
            const bool isInSight = corners[2].x > 1 && corners[0].x < Canvas::ScreenSize().x - 1;
            EXPECT_TRUE(!isInSight || island->RenderRoot()->IsActive()) << island->arenaIndex;
        }
    };
    Hand hand(20);
    hand.Press(Canvas::ScreenSize() * 0.2f);
    for (int moves = 0; moves < 50; ++moves) {
        hand.Move({15, 0}, 0.1);
        look();
    }
    hand.LetGo();
    Settle();
    map->ScrollToTarget(map->arenas.front()->Get<UiRect>(), true, 0.5f);
    for (int frames = 0; frames < 20; ++frames) {
        Application::RunFrames(1);
        look();
    }
    KeepShot("arena_map_wide");
}

// Those of every arena, on the map and in the menu.
TEST_F(Rewards, FitOnTheirTiles) {
    OpenMenu();
    panels->OpenSinglePanel<ArenaProgressionPanel>();
    Settle();
    const auto expectRoom = [](const Label& amount) {
        EXPECT_LE(amount.Layout().size.x, amount.Get<UiRect>()->Size().x) << amount.Text();
    };
    for (const auto& point : SceneObject::FindAll<ArenaMilestonePoint>(SceneObject::Inactive::Included))
        expectRoom(*point->rewardAmountField);
    const auto tracker = Panel<MenuPanel>()->menuArenaProgressTracker;
    for (const ArenaData& arena : SOHolder::Instance()->GetArenas()) {
        tracker->SetRewardsData(arena);
        for (const auto& point : tracker->progressPoints) expectRoom(*point->rewardAmountField);
    }
}

TEST_F(Rewards, StandOnAMapThatClosesUnderADraggingFinger) {
    OpenMenu();
    panels->OpenSinglePanel<ArenaProgressionPanel>();
    Settle();
    const auto map = Panel<ArenaProgressionPanel>();
    const Vec2 start = Canvas::ScreenSize() / 2;
    Input::TellTouch(0, Touch::Phase::Began, start);
    for (int i = 1; i < 20; ++i) {
        Application::RunFrames(1, 0.05);
        Input::TellTouch(0, Touch::Phase::Moved, start - Vec2(40 * float(i), 0));
        if (i == 4) map->ForceClose();
    }
    Input::TellTouch(0, Touch::Phase::Ended, start);
    Settle();
    for (const auto& button : {map->buttonA, map->buttonB, map->buttonC, map->buttonD})
        EXPECT_FALSE(button->IsShown()) << "it would stand there half-way the next time";
}

TEST_F(Rewards, ComeOneAfterTheOtherAfterABattle) {
    Remember(310, 2, {1, 280, 300, true, 10}, {1, true, 30, 130, 60, false});
    OpenMenu();
    auto money = CurrencyController::Instance();
    auto conclusion = ConclusionController::Instance();
    EXPECT_TRUE(conclusion->IsConclusionRunning());
    EXPECT_FALSE(Panel<MenuPanel>()->battleButton->isInteractable);
    WeeklyLeaderboardController::Instance()->UpdateLeaderboardPlayerPoints(500);  // nobody is left to be passed
    bool hasSeenRace = false, hasSeenUnit = false, hasSeenChest = false;
    for (int i = 0; i < 900 && conclusion->IsConclusionRunning(); ++i) {
        Application::RunFrames(1, 0.05);
        if (i == 40) KeepShot("conclusion_coins");
        if (conclusion->tapToContinueGO->IsActive()) {
            hasSeenUnit |= conclusion->newCardScreen->IsActive();
            conclusion->SetContinueConclusion(true);
        }
        if (Panel<AnimatedWeeklyLeaderboardPanel>()->isOpen) {
            hasSeenRace = true;
            Tap({});  // hurries it first, and then closes it
        }
        if (auto rank = Panel<RankUpPanel>(); rank->isOpen) rank->ForceClose();
        auto chests = Panel<ChestOpeningPanel>();
        if (!chests->isOpen || !chests->tapToContinueText->IsActive()) continue;
        hasSeenChest = true;
        chests->ForceClose();
    }
    EXPECT_FALSE(conclusion->IsConclusionRunning());
    EXPECT_TRUE(hasSeenRace);
    const auto wheel = MapController::Instance()->castleMovement->wheels.front()->Get<CastleWheel>();
    EXPECT_LT(wheel->tracksFactor, 0) << "the castle has driven to a new arena";
    EXPECT_EQ(wheel->dustParticle.front()->emitter.rate, 0) << "and stands there";
    EXPECT_TRUE(hasSeenUnit) << "a new arena brings somebody";
    EXPECT_TRUE(hasSeenChest);
    EXPECT_GE(money->GetAmount(CurrencyType::Coin), 130);
    EXPECT_EQ(money->GetAmount(CurrencyType::Coin), money->GetShownAmount(CurrencyType::Coin));
    EXPECT_FALSE(SaveController::Instance()->Exists("BattleConclusion"));
    EXPECT_EQ(DailyWinRewardsController::Instance()->claimedToday, 1);
    EXPECT_TRUE(SoundController::Instance()->IsSoundEffectLoaded(SoundType::TrophyClaim)) << "as the trophies landed";
    Settle();
    EXPECT_TRUE(PopUpController::Instance()->IsPopUpOpen()) << "an offer comes last";
    RefuseOffers();
    Settle();
    EXPECT_TRUE(Panel<MenuPanel>()->battleButton->isInteractable);
    KeepShot("conclusion_over");
}

TEST_F(Rewards, LeaveOutARaceThatHasEndedSinceTheBattle) {
    Remember(310, 2, {}, {2, true, 30, 130, 60, false});
    OpenMenu();
    const auto race = Panel<AnimatedWeeklyLeaderboardPanel>();
    EXPECT_TRUE(PlayUntil([] { return ConclusionController::Instance()->conclusionStepIndex == 2; }));
    EXPECT_FALSE(race->isOpen) << "with " << race->oldPositionPlayerItem->pointsField->Text() << " points";
}

TEST_F(Rewards, LandWhileTheNextChestOpens) {
    OpenMenu();
    panels->OpenSinglePanel<ChestOpeningPanel>();
    const auto chests = Panel<ChestOpeningPanel>();
    const ChestOpenResult first{.Cards = {{"Vulcany", 3}, {"Scout", 5}}};
    const ChestOpenResult second{.WildCards = 2, .Cards = {{"Scout", 4}}};
    chests->OpenChests({Chests::ChestType::Gold, Chests::ChestType::Gold}, {first, second}, {});
    const auto& cards = chests->rewardUnitItems;
    ASSERT_TRUE(PlayUntil([&] { return cards[0]->group->opacity == 1; }));
    EXPECT_EQ(cards[1]->group->opacity, 0);
    EXPECT_NE(chests->chestsHolder->AnchoredPosition().x, 0) << "the next one is on its way into the middle";

    // On a slow screen the wild cards haven't set off yet when somebody leaves soon.
    while (!chests->tapToContinueText->IsActive()) Application::RunFrames(1, 1 / 15.);
    Application::RunFrames(3, 1 / 15.);
    EXPECT_EQ(cards[0]->countField->Text(), "+3");
    EXPECT_EQ(cards[1]->countField->Text(), "+9");
    chests->ForceClose();
    Settle();
    const auto icon = Panel<TopBarPanel>()->activeCurrencySetup->GetCurrencyIconRect(CurrencyType::WildCard);
    EXPECT_FALSE(icon->Object()->IsActiveInHierarchy()) << "the menu has no place for them";
}

// Once all has landed, the rays behind it would only whirl.
TEST_F(Rewards, AreHurriedUntilAllHasComeOut) {
    OpenMenu();
    panels->OpenSinglePanel<ChestOpeningPanel>();
    const auto chests = Panel<ChestOpeningPanel>();
    chests->OpenChests({Chests::ChestType::Gold}, {{.Gold = 90, .Cards = {{"Scout", 5}, {"Vulcany", 3}}}}, {});
    Tap({});
    EXPECT_EQ(chests->rewardUnitItems[1]->countField->Text(), "+3");
    EXPECT_FALSE(chests->tapToContinueText->IsActive());
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(Rewards, ShakeWhatIsMissingForALevel) {
    OpenMenu(5000);
    Panel<MenuPanel>()->OnUnitsButtonClicked();
    panels->OpenSinglePanel<UnitPanel>();
    Panel<UnitPanel>()->SetData(cards->GetUnitCardData("Scout"));
    Panel<UnitPanel>()->OnABLevelUpClicked();
    Settle();
    const auto option = Panel<UnitLevelUpPanel>()->normalUpgradeOption;
    const auto pieces = option->piecesSlider->Object()->Parent();
    const auto farthestAngle = [&] {
        RunningGame::Press(option->upgradeButton, 1 / 60.);
        float farthest = 0;
        for (int i = 0; i < 20; ++i) {
            Application::RunFrames(1);
            farthest = std::max(farthest, std::abs(pieces->transform.LocalAngle()));
        }
        return farthest;
    };
    EXPECT_GT(farthestAngle(), 1);
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, -5000, PlacementType::None);
    Panel<UnitLevelUpPanel>()->SetData(cards->GetUnitCardData("Scout"));
    EXPECT_LT(farthestAngle(), 0.01f) << "the price is red, and pieces alone would not do";
}

TEST_F(RewardsInPictures, LightUpWhatHasBecomeBetter) {
    OpenMenu(5000, 700);
    cards->GetUnitCardData("Crow")->UpdateUnlocked(true);
    cards->AddPieces("Scout", 12);
    Panel<MenuPanel>()->OnUnitsButtonClicked();
    panels->OpenSinglePanel<UnitPanel>();
    Panel<UnitPanel>()->SetData(cards->GetUnitCardData("Scout"));
    Settle();
    Panel<UnitPanel>()->OnLevelUpClicked(false);
    EXPECT_TRUE(Panel<ForgeExpParticlePanel>()->singleExpPI->IsFlying());
    Panel<UnitUpgradingPanel>()->ForceClose();
    Settle();
    const auto forge = Panel<TopBarPanel>()->activeCurrencySetup->forgeExpText;
    EXPECT_TRUE(PlayUntil([&] { return forge->Text() == "1"; })) << forge->Text();
    KeepShot("unit_with_trainer");
    const auto sparks = Panel<UnitPanel>()->Object()->GetInChildren<UIUpgradeFlash>()->flashParticle;
    ASSERT_TRUE(PlayUntil([&] { return sparks->IsFlying(); })) << "the training is over";
    Application::RunFrames(6);
    KeepShot("unit_flash");

    // Somebody must leave for who comes.
    Panel<UnitPanel>()->SetData(cards->GetUnitCardData("Crow"));
    Settle();
    Panel<UnitPanel>()->OnEquipClicked();
    Settle();
    KeepShot("units_replace");
    const auto newcomer = Panel<UnitsPanel>()->equippingUnitItem;
    EXPECT_TRUE(newcomer->Object()->IsActiveInHierarchy());
    EXPECT_EQ(newcomer->GetCachedData()->cardID, "Crow");
}

}  // namespace
