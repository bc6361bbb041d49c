#include <algorithm>

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "devtools/cheats_panel.h"
#include "devtools/debug_controller.h"
#include "devtools/debug_material_setter.h"
#include "devtools/debugging_ui.h"
#include "devtools/dev_button_unlocker.h"
#include "devtools/localization_debugger.h"
#include "devtools/offer_cheats.h"
#include "devtools/opponents_mind.h"
#include "devtools/quest_debug_controller.h"
#include "devtools/retention_cheats.h"
#include "devtools/scripts/font_metrics_visualizer.h"
#include "devtools/trophy_simulation_runner.h"
#include "engine/ui/controls.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "engine/ui/reach.h"
#include "engine/ui/ui_particles.h"
#include "field/battle/turn_clock.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/parallax_background_controller.h"
#include "field/bots/enemy_aim_controller.h"
#include "field/bots/human_like_aim_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/castle/drive/castle_movement.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/shots_in_air.h"
#include "home/progression/arenas/rank_screen.h"
#include "home/progression/cards/unit_preview_panel.h"
#include "home/progression/menu_panel.h"
#include "home/progression/utilities/new_utility_panel.h"
#include "home/result/chest_opening_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_panel.h"
#include "home/retention/forge/forge_rewards_manager.h"
#include "home/retention/forge/forge_star_progress_point.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/quests/quest_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/retention/tutorial/utilities_tutorial_controller.h"
#include "home/shell/settings_panel.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/events/monetization_event_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/iap/store_purchase_behaviour.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "home/store/piggy_bank/piggy_bank_pop_up.h"
#include "home/store/piggy_bank/piggy_bank_swing_animator.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "sdk/remote_config.h"
#include "tests/scenes/devtools/developer_game.h"
#include "ui/kit/background_debug.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

using Quillon::Distribution::Localization;
using Ravelok::HumanLikeBots::HumanLikeAimController;
using Tessaro::Internal::IAP::StoreController;
using Tessaro::Internal::IAP::StorePurchaseBehaviour;

namespace {

class Cheats : public DeveloperGame {
protected:
    ~Cheats() override { DebugController::isSpeedUp = false; }
    DebugController& Cheat() { return *keys->cheats; }
    static std::pair<int, int> Booked() {
        return {GameController::Instance()->GetWins(), GameController::Instance()->GetLoses()};
    }
};

TEST_F(Cheats, OpenWithAKey) {
    auto panel = PanelController::Instance()->GetPanel<CheatsPanel>();
    EXPECT_FALSE(panel->isOpen);
    Press('C');
    EXPECT_TRUE(panel->isOpen);
    KeepShot("cheats");
    Cheat().CloseCheatsPanel();
    EXPECT_FALSE(panel->isOpen);
}

TEST_F(Cheats, LieBehindTheCornersOfTheSettings) {
    PanelController::Instance()->OpenSinglePanel<SettingsPanel>();
    RunningGame::PlayFor(1);
    const auto corners = PanelController::Find<SettingsPanel>()->windowRect->WorldCorners();
    const auto tapAt = [&](Vec2 pixel) { Tap((pixel - Canvas::ScreenSize() / 2) / Canvas::PixelsPerUnit()); };
    const auto tap = [&](int corner) {
        const Vec2 middle = (corners[0].XY() + corners[2].XY()) / 2, place = corners[size_t(corner)].XY();
        tapAt(place + (middle - place) * 0.02f);
    };
    const auto cheats = [] { return SceneObject::Find<DevButtonUnlocker>()->devButtons.front(); };
    for (int corner : {1, 0, 1, 3, 1}) tap(corner);
    EXPECT_FALSE(cheats()->IsActive());
    for (int corner : {1, 0, 3, 1}) tap(corner);
    ASSERT_TRUE(cheats()->IsActive());
    KeepShot("settings_of_a_developer");
    tapAt(cheats()->transform.Position().XY());
    EXPECT_TRUE(PanelController::Find<CheatsPanel>()->isOpen);
}

TEST_F(Cheats, RunTheEventsAndThePiggyBank) {
    using MonetizationEvents::MonetizationEventController;
    Cheat().arenaIndexInput->SetText("6");
    Cheat().SaveCheatsData();
    BeginAnew();
    const auto offers = SceneObject::Find<OfferCheats>();
    const auto events = MonetizationEventController::Instance();
    offers->StartNextEvent();
    ASSERT_TRUE(events->HasActiveEvent());
    const std::string first = events->ActiveEvent()->EventId();
    offers->StartNextEvent();
    EXPECT_NE(events->ActiveEvent()->EventId(), first);
    const auto chain = ChainOfferController::Instance();
    offers->ClaimUntilPaidStep();
    ASSERT_TRUE(chain->GetCurrentStep()->IsPaid());
    const auto* paid = chain->GetCurrentStep();
    offers->ClaimStep();
    EXPECT_NE(chain->GetCurrentStep(), paid);
    const int step = chain->GetCurrentStepIndex();
    for (int i = 0; i < 3; ++i) offers->ClaimStepAtOnce();
    EXPECT_EQ(chain->GetCurrentStepIndex(), step + 3);
    EXPECT_FALSE(PanelController::IsOpen<ChestOpeningPanel>()) << "one of them held a chest";
    offers->OpenChain();
    const auto window = ChainOfferPopUp::Instance();
    const Ref<ChainOfferStepItem> item = window->GetInChildren<ChainOfferStepItem>();
    offers->RebuildChain();
    RunningGame::PlayFor(1);
    EXPECT_TRUE(window->IsOpen());
    EXPECT_TRUE(!item && window->GetInChildren<ChainOfferStepItem>());
    KeepShot("cheats_chain");

    const DateTime today = MonetizationEventController::GetCurrentTime();
    offers->eventDays->SetText("2");
    offers->PassEventDays();
    EXPECT_GE((MonetizationEventController::GetCurrentTime() - today).Days(), 2);
    offers->eventDays->SetText("0");
    offers->PassEventDays();
    EXPECT_EQ((MonetizationEventController::GetCurrentTime() - today).Days(), 0);
    offers->eventDays->SetText("2");
    offers->PassEventDays();
    offers->ForgetEvents();
    EXPECT_EQ((MonetizationEventController::GetCurrentTime() - today).Days(), 0);

    offers->WriteEventsDown();
}

TEST_F(Cheats, ShowWhatComesUpByItself) {
    Cheat().arenaIndexInput->SetText("6");
    Cheat().SaveCheatsData();
    BeginAnew();
    const auto offers = SceneObject::Find<OfferCheats>();
    const auto popUps = PopUpController::Instance();
    RunningGame::PlayFor(3);
    offers->CloseOffers();
    RunningGame::PlayFor(1);
    Press('C');
    offers->ShowOffer();
    EXPECT_TRUE(RunningGame::PlayUntil(5, [=] { return popUps->IsPopUpOpen(); }));
    offers->CloseOffers();
    EXPECT_FALSE(popUps->IsPopUpOpen());
    RunningGame::PlayFor(1);

    const auto bank = PiggyBankController::Instance();
    offers->WinForBank();
    EXPECT_EQ(bank->StoredGems(), bank->CurrentGemsPerWin());
    RunningGame::PlayFor(0.6);
    KeepShot("cheats_piggy_win");
    RunningGame::PlayFor(3);
    const auto isAnyFlying = [] {
        return std::ranges::any_of(SceneObject::FindAll<UiParticles>(), [](auto& burst) { return burst->IsFlying(); });
    };
    EXPECT_FALSE(isAnyFlying());
    PiggyBankPopUp::PlayGemDepositParticles({});
    EXPECT_TRUE(isAnyFlying());
    const auto rope = SceneObject::Find<PiggyBankSwingAnimator>()->Get<UiRect>();
    offers->SwingBank();
    RunningGame::PlayFor(0.15);
    EXPECT_GT(std::abs(rope->Place().LocalAngle()), 5);
    offers->HoldBank();
    RunningGame::PlayFor(0.15);
    EXPECT_EQ(rope->Place().LocalAngle(), 0);

    offers->bankTier->SetText("2");
    offers->SetBankTier();
    offers->FillBank();
    EXPECT_TRUE(bank->IsFull());
    offers->BuyBank();
    EXPECT_EQ(bank->SaveData().currentTierIndex, 2);
    offers->EmptyBank();
    EXPECT_EQ(bank->SaveData().currentTierIndex, 0);
}

TEST_F(Cheats, ReachIntoABattle) {
    game->battle->alwaysStartPlayerSide = true;
    game->menu->PlayGame();
    Time::SetScale(5);
    ASSERT_TRUE(RunningGame::PlayUntil(15, [&] { return game->IsPlayersTurn(); }));
    Time::SetScale(1);
    const auto powerUps = PowerUpsController::instance;
    if (powerUps->activePowerUp) Destroy(powerUps->activePowerUp);
    Press('U');
    EXPECT_TRUE(powerUps->activePowerUp);
    const auto castle = SceneObject::Find<CastleSway>();
    float lean = 0;
    for (char key : {'Y', 'X'}) {
        Input::TellKey(Key(key), true);
        RunningGame::PlayFor(0.15);
        EXPECT_GT(std::abs(castle->angle), 2 * lean) << key;
        lean = std::abs(castle->angle);
        Input::TellKey(Key(key), false);
        RunningGame::PlayFor(0.6);
    }
    EnemyAimController::Instance()->SetTrajectoryDots({10, 5}, Vec3(-1, 1).Normalized(), 14, 1);
    HumanLikeAimController::IsBlockValid(
        HumanLikeAimController::GetBottomChunkPositions(*game->battle->castles[0])[0].XY());
    Press('I');
    KeepShot("opponents_mind");
    const auto dots = [] { return SceneObject::Find<OpponentsMind>()->GetInChildren<SpriteRenderer>(); };
    EXPECT_TRUE(dots());
    Press('I');
    EXPECT_FALSE(dots());
    Input::TellPointer(Canvas::ScreenSize() * 0.75f);
    Press('A');
    KeepShot("cheats_in_battle");
    EXPECT_TRUE(SceneObject::Find<Projectile>()) << "bombs fall";
    Press('C');
    EXPECT_FALSE(PanelController::IsOpen<CheatsPanel>()) << "they would break the battle";
}

TEST_F(Cheats, SetTheCastleOnTheGround) {
    auto& castle = game->battle->castles[0]->GetInParents<CastleMovement>()->Place();
    const Vec3 home = castle.Position();
    castle.SetPosition(home + Vec3(0, 4));
    Press('G');
    EXPECT_NEAR(castle.Position().y, home.y, 0.1f);
}

// The shot in the air would have won, too. And its wind must not blow on in the menu, nor that of one that follows it.
TEST_F(Cheats, WinABattleOnce) {
    const auto sounds = SceneObject::Create("Sounds")->Add<SoundController>();
    for (const bool hasLanded : {true, false}) {
        Press('J');
        EXPECT_EQ(Booked(), std::pair(hasLanded ? 0 : 1, 0)) << "there is none";
        game->battle->alwaysStartPlayerSide = true;
        game->menu->PlayGame();
        Time::SetScale(5);
        ASSERT_TRUE(RunningGame::PlayUntil(15, [&] { return game->IsPlayersTurn(); }));
        Time::SetScale(1);
        RunningGame::Pull({-150, -150});
        RunningGame::LetGo({-150, -150});
        CastleHealthController::Instance()->enemyCastleDestroyed = true;
        for (int time = 0; time < 2; ++time) Press('J');
        if (hasLanded)
            RunningGame::PlayFor(15);
        else
            ShotsInAir::Ticket().Launch(SceneObject::Create("The next one of a volley"));
        BeginAnew();
        EXPECT_EQ(Booked(), std::pair(hasLanded ? 1 : 2, 0));
        for (int voice = 0; voice < 30; ++voice)
            EXPECT_FALSE(sounds->VoiceAt(voice).IsPlaying() && sounds->VoiceAt(voice).IsLooping());
    }
}

TEST_F(Cheats, ExplainABattleAndChangeNothingInIt) {
    game->battle->alwaysStartPlayerSide = true;
    game->menu->PlayGame();
    Time::SetScale(5);
    ASSERT_TRUE(RunningGame::PlayUntil(15, [&] { return game->IsPlayersTurn(); }));
    Time::SetScale(1);
    const auto& battle = *game->battle;
    const auto readOn = [&] {
        for (const auto& page : battle.explanationScreens) {
            EXPECT_TRUE(page->IsActiveInHierarchy());
            KeepShot("explanation_" + std::to_string(page->SiblingIndex()));
            Tap({0, -247});
        }
        EXPECT_FALSE(battle.tutorialExplanationScreen->IsActive());
    };
    // The pull is taken back, and no second of the turn is lost.
    RunningGame::Pull({-150, -150});
    Press('M');
    const float left = battle.clock->timer;
    RunningGame::PlayFor(5);
    RunningGame::LetGo({-150, -150});
    readOn();
    EXPECT_NEAR(battle.clock->timer, left, 0.5f);
    ASSERT_TRUE(game->IsPlayersTurn());
    RunningGame::Pull({-150, -150});
    RunningGame::LetGo({-150, -150});
    // The opponent fires once, as ever.
    ASSERT_TRUE(RunningGame::PlayUntil(30, [&] { return battle.CanEnemyShoot(); }));
    Press('M');
    readOn();
    EXPECT_TRUE(RunningGame::PlayUntil(40, [&] { return game->IsPlayersTurn(); }));
    EXPECT_EQ(battle.turnCounter, 2);
}

TEST_F(Cheats, ShowTheSdksPanelUnlessItsSettingsForbidThat) {
    Press('P');
    EXPECT_TRUE(SceneObject::Find<DebuggingUI>()->container->IsActive());
    Mistvale::RemoteConfig::Instance().disableDebuggingFeatures = true;
    BeginAnew();
    Press('P');
    EXPECT_FALSE(SceneObject::Find<DebuggingUI>());
}

TEST_F(Cheats, KeysRestWhileAFieldIsWrittenInto) {
    Press('C');
    Cheat().arenaIndexInput->Focus();
    Press('8');
    Press('S');
    EXPECT_TRUE(Cheat().arenaIndexInput->Object()->IsActiveInHierarchy());
    EXPECT_FALSE(DebugController::isSpeedUp);
    InputField::LetGo();
    Press('8');
    EXPECT_FALSE(Cheat().arenaIndexInput->Object()->IsActiveInHierarchy());
}

TEST_F(Cheats, InspectThePlateUnderThePointer) {
    const auto button = MenuPanel::Instance->battleButton;
    Input::TellPointer(MiddleOf(*button->Object()));
    RunningGame::PlayFor(0.1);
    Press('W');
    EXPECT_TRUE(button->Get<Tessaro::BackgroundDebug>());
}

TEST_F(Cheats, SpeedTheGameUpUntilItIsClosed) {
    Cheat().ToggleSpeedUp();
    EXPECT_EQ(Time::Scale(), 7);
    BeginAnew();
    EXPECT_EQ(Time::Scale(), 7);
    Cheat().OpenCheatsPanel();
    EXPECT_TRUE(Cheat().speedUpCheckbox->IsOn());
    Cheat().ToggleSpeedUp();
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(Cheat().speedUpCheckbox->IsOn());
}

TEST_F(Cheats, ShowTheNextRank) {
    Cheat().ShowNextRank();
    const auto screen = SceneObject::Find<RankScreen>();
    const std::string old = screen->rankUpNameText->Text();
    EXPECT_TRUE(screen->rankUpScreen->IsActiveInHierarchy());
    Play(2);
    KeepShot("rank_screen");
    EXPECT_NE(screen->rankUpNameText->Text(), old);
    Play(3);
    EXPECT_FALSE(screen->rankUpScreen->IsActive());
}

TEST_F(Cheats, ShowBothEndsOfABattle) {
    for (auto show : {&DebugController::ShowVictory, &DebugController::ShowDefeat}) {
        const bool isVictory = show == &DebugController::ShowVictory;
        (Cheat().*show)();
        RunningGame::PlayFor(3);
        KeepShot(isVictory ? "cheats_victory" : "cheats_defeat");
        const auto screen = PanelController::Find<ConclusionPanel>();
        EXPECT_EQ(screen->victoryBadge->IsActiveInHierarchy(), isVictory);
        EXPECT_EQ(screen->defeatBadge->IsActiveInHierarchy(), !isVictory);
        EXPECT_EQ(screen->coinsText->Text(), "1,200");
        RunningGame::PlayFor(2);
        RunningGame::Press(screen->continueButton);
        BeginAnew();
        EXPECT_FALSE(ConclusionController::Instance()->IsConclusionRunning()) << "there is nothing to pay";
    }
}

TEST_F(Cheats, UnlockEverythingForGood) {
    Cheat().UnlockEverything();
    BeginAnew();
    for (const auto& card : CardController::Instance()->GetUnitsCardsData()) EXPECT_TRUE(card->isUnlocked);
    auto utilities = UtilitiesController::Instance();
    EXPECT_TRUE(utilities->UtilitiesAvailable());
    EXPECT_FALSE(utilities->helperItemsSaveData.empty());
    for (const auto& item : utilities->helperItemsSaveData) EXPECT_TRUE(item.unlocked && item.level >= 1);
    for (const auto& wheel : utilities->wheelsSaveData) EXPECT_TRUE(wheel.unlocked && wheel.level >= 1);
    for (CurrencyType type : {CurrencyType::Coin, CurrencyType::Wood})
        EXPECT_EQ(CurrencyController::Instance()->GetAmount(type), DebugController::plenty);
}

TEST_F(Cheats, LeadToAnyArena) {
    Cheat().SaveMaxTrophiesForCurrentArena();
    BeginAnew();
    EXPECT_EQ(ArenaProgressionController::Instance()->GetCurrentArenaIndex(), 1);
    for (auto [written, arena] : {std::pair{"3", 2}, {"", 2}, {"x", 2}, {"-4", 0}, {"99", 24}}) {
        Cheat().arenaIndexInput->SetText(written);
        Cheat().SaveCheatsData();
        BeginAnew();
        auto progress = ArenaProgressionController::Instance();
        EXPECT_EQ(progress->GetCurrentArenaIndex(), arena) << written;
        EXPECT_EQ(progress->GetCurrentTrophies(), SOHolder::Instance()->GetArenaData(arena).trophiesRequired);
    }
}

TEST_F(Cheats, FilmInTheLastArenaWhenThereIsNoLaterOne) {
    Cheat().filmArenaInput->SetText("99");
    Cheat().filmMapInput->SetText("1");
    Cheat().FilmOnMap();
    BeginAnew();
    game->battle->alwaysStartPlayerSide = true;
    game->menu->PlayGame();
    Time::SetScale(5);
    EXPECT_TRUE(RunningGame::PlayUntil(40, [&] { return game->IsPlayersTurn(); })) << "the battle never begins";
}

TEST_F(Cheats, BookBattles) {
    struct Case {
        const char *games, *percent;
        int played, won;
    };
    for (const Case& c : {Case{"", "", 1, 0}, {"5", "250", 5, 5}, {"3", "-3", 3, 0}, {"abc", "100", 0, 0}}) {
        const auto [wins, losses] = Booked();
        Cheat().numberOfGames->SetText(c.games);
        Cheat().winPercentageInput->SetText(c.percent);
        Cheat().SkipGames();
        BeginAnew();
        EXPECT_EQ(Booked(), std::pair(wins + c.won, losses + c.played - c.won)) << c.games;
    }
}

// What they do with a product is what a payment would have done.
TEST_F(Cheats, HandOverProducts) {
    Press('C');
    const auto gems = [] { return CurrencyController::Instance()->GetAmount(CurrencyType::Gems); };
    const int before = gems();
    const auto overlay = StorePurchaseBehaviour::Instance;
    Cheat().productInput->SetText("no.such.thing");
    Cheat().HandOverProduct();
    EXPECT_TRUE(overlay->purchaseFailedPanel->IsActiveInHierarchy());
    EXPECT_EQ(gems(), before);

    Cheat().productInput->SetText("ravelok.gems.1");
    Cheat().HandOverProduct();
    EXPECT_GT(gems(), before);
    EXPECT_TRUE(StoreController::Instance()->DidPurchaseItem("ravelok.gems.1"));
    RunningGame::PlayFor(0.5);
    EXPECT_TRUE(overlay->purchaseSuccessPanel->IsActiveInHierarchy());
    EXPECT_FALSE(overlay->purchaseFailedPanel->IsActiveInHierarchy());
    KeepShot("purchase_overlay");
    RunningGame::PlayFor(1.2);
    EXPECT_FALSE(overlay->canvas->IsActive());
}

TEST_F(Cheats, BringBackWhatBringsPlayersBack) {
    auto cheats = SceneObject::Find<RetentionCheats>();
    cheats->weekPoints->SetText("7");
    cheats->SetWeekPoints();
    EXPECT_EQ(WeeklyLeaderboardController::Instance()->GetPlayerPoints(), 7);
    cheats->EndWeek();
    BeginAnew();
    EXPECT_EQ(WeeklyLeaderboardController::Instance()->GetPlayerPoints(), 0);

    SceneObject::Find<RetentionCheats>()->NextDayOfStreak();
    BeginAnew();
    EXPECT_TRUE(LoginStreakController::Instance()->HasClaimableReward());

    const int experience = ForgeController::Instance()->GetForgeSaveData().accumulatedExp;
    cheats = SceneObject::Find<RetentionCheats>();
    cheats->forgeExp->SetText("3");
    cheats->StoreForgeExp();
    EXPECT_EQ(ForgeController::Instance()->GetStoredExp(), 3);
    BeginAnew();
    const auto& forge = ForgeController::Instance()->GetForgeSaveData();
    EXPECT_EQ(forge.accumulatedExp + forge.storedExp, experience + 3);
}

// Wherever a unit is promised, players may watch it first.
TEST_F(Cheats, LeaveRoomToWatchPromisedUnits) {
    const auto watch = [this](const Ref<SceneObject>& button, const char* shot) {
        RunningGame::PlayFor(1);
        KeepShot(shot);
        ASSERT_TRUE(button->IsActiveInHierarchy());
        RunningGame::Press(button);
        RunningGame::PlayFor(1);
        const auto preview = PanelController::Find<UnitPreviewPanel>();
        EXPECT_TRUE(preview->isOpen) << shot;
        KeepShot(std::string(shot) + "_preview");
        preview->ForceClose();
        RunningGame::PlayFor(0.5);
    };
    const auto streak = LoginStreakController::Instance();
    streak->OpenFromMenu();
    watch(streak->previewButton, "calendar");
    streak->dailyLoginPopup->Close();
    const auto pack = StarterPackController::Instance;
    pack->popUp->Open();
    for (const auto& button : pack->popUp->Object()->GetAllInChildren<Button>())
        if (button->Object()->name == "play") return watch(button->Object(), "starter_pack");
    FAIL() << "No unit of the starter pack can be watched";
}

TEST_F(Cheats, BringAllQuestsOn) {
    // They count from the second victory on.
    Cheat().numberOfGames->SetText("2");
    Cheat().winPercentageInput->SetText("100");
    Cheat().SkipGames();
    BeginAnew();
    SceneObject::Find<QuestDebugController>()->AddProgressForAllEntries();
    const auto quests = [] { return QuestController::Instance()->GetActiveDailyQuests(); };
    for (const auto& quest : quests()) EXPECT_GT(quest->currentAmount, 0);
    const auto first = quests().front();
    for (int time = 0; time < 2; ++time) SceneObject::Find<QuestDebugController>()->ChangeFirstDailyQuest();
    EXPECT_NE(quests().front()->questType, first->questType);
}

TEST_F(Cheats, TeachAboutItemsAgainAndAgain) {
    auto cheats = SceneObject::Find<RetentionCheats>();
    const auto lesson = UtilitiesTutorialController::Instance();
    for (const char* kind : {"3", "1", "1"}) {
        Press('C');
        cheats->itemLesson->SetText(kind);
        cheats->BeginItemLesson();
        EXPECT_TRUE(RunningGame::PlayUntil(4, [=] { return lesson->tutorialActive; })) << kind;
        EXPECT_EQ(int(lesson->tempType), kind[0] - '1');
        lesson->ClosedPanel();
    }
}

TEST_F(Cheats, ShowHowTheForgeHandsOut) {
    auto cheats = SceneObject::Find<RetentionCheats>();
    Press('C');
    cheats->forgeRowDone->SetText("3");
    cheats->forgeRowStored->SetText("2");
    cheats->ShowForgeRow();
    const auto row = PanelController::Find<ForgePanel>();
    EXPECT_EQ(row->progressPoints.size(), 3u);
    RunningGame::PlayFor(0.4);
    EXPECT_EQ(row->container->Object()->ChildCount(), 13);
    KeepShot("forge_row");
    RunningGame::PlayFor(4);
    KeepShot("forge_row_done");
    for (const auto& star : row->Object()->GetAllInChildren<ForgeStarProgressPoint>())
        EXPECT_EQ(star->blueStar->IsActive(), star->Get<UiRect>()->AnchoredPosition().x < 6 * row->pointWidth);
    row->ForceClose();
    EXPECT_FALSE(row->isOpen);
}

TEST_F(Cheats, ShowWhatTheForgeHasOpened) {
    const auto forge = ForgeController::Instance();
    forge->Get<ForgeRewardsManager>()->SimulateStoredExpRewards(forge->GetTotalExpForLevel(2));
    auto cheats = SceneObject::Find<RetentionCheats>();
    cheats->forgeRowStored->SetText("1");
    cheats->ShowForgeRow();
    const auto news = PanelController::Find<NewUtilityPanel>();
    ASSERT_TRUE(RunningGame::PlayUntil(8, [=] { return news->isOpen; }));
    RunningGame::PlayFor(1);
    KeepShot("forge_row_news");
    EXPECT_TRUE(IsInReach(*news->Object()));
}

TEST_F(Cheats, SimulateTrophiesWithoutTouchingTheirOwn) {
    std::string table;
    const auto former = Log::Listen([&](Log::Level, std::string_view text) { table = text; });
    const auto player = ArenaProgressionController::Instance();
    const auto before = std::pair(player->currentArenaIndex, player->currentTrophies);
    SceneObject::Find<TrophySimulationRunner>()->RunTrophySimulation();
    Log::Listen(former);
    EXPECT_EQ(std::ranges::count(table, '\n'), 1 + 25 * 30);
    EXPECT_TRUE(
        table.starts_with("[TrophySimulationRunner CSV]\narenaIndex;playerTrophies;enemyTrophies;trophyChange\n"));
    EXPECT_EQ(std::pair(player->currentArenaIndex, player->currentTrophies), before);
}

TEST_F(Cheats, PaintWhatLiesBehindAnArena) {
    const auto topColor = [] {
        return MapController::Instance()->currentArenaBackground->spriteRenderer->Overrides().GetColor("_TopColor");
    };
    const Color before = topColor();
    Cheat().backdropInput->SetText("99");
    Cheat().ShowBackdrop();
    EXPECT_EQ(topColor(), before);
    Cheat().backdropInput->SetText("7");
    Cheat().ShowBackdrop();
    EXPECT_EQ(topColor(), DebugMaterialSetter::ReadBackground(6)->topColor);
    EXPECT_NE(topColor(), before);
    KeepShot("backdrop");
}

TEST_F(Cheats, LookThroughAllLanguages) {
    const std::string english = Localization::GetTranslation("payment_pay");
    Press('L');
    EXPECT_EQ(Localization::LanguageCode(), "EN");
    Press('L');
    EXPECT_NE(Localization::LanguageCode(), "EN");
    Press('O');
    EXPECT_EQ(Localization::GetTranslation("payment_pay"), Localization::GetLongestString("payment_pay"));
    KeepShot("longest_texts");
    Press('F');
    KeepShot("text_lines");
    Press('F');
    EXPECT_FALSE(SceneObject::Find<FontMetricsVisualizer>());
    LocalizationDebugger::ShowNextLanguage();
    Localization::ForceLanguage("");
    EXPECT_EQ(Localization::GetTranslation("payment_pay"), english);
}

}  // namespace
