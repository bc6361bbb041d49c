// A player's way from the first start into the arenas, by what is on the screen: nothing may bar it, and what was won
// is there after each return and each new start of the game.
//
// CAREER tells how many battles are fought, and CAREER_SOUND is a WAV file for all that would be heard. CAREER_LOG is a
// file for a career of 300 battles whose results are drawn: it takes a line for each ten, with what they brought, how
// long the player waited for an improvement and for a new thing, how many of the next steps each pile could pay in the
// end (the short one pays none), and what was new after which battle.
//
// With BATTLE_LOG every third of them, or every FOUGHT-th, is fought for real, with all that the player owns by then,
// and takes a line in that file: that is how to find out whether late battles are as good as early ones. AIM_ERROR is
// by how many degrees the player misses at most. Another CAREER_SEED is another player; several can play side by side,
// and write into one file.
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <functional>
#include <set>

#include "engine/math/random.h"
#include "engine/sound/loudspeaker.h"
#include "engine/ui/controls.h"
#include "engine/ui/pointer.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_profile.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_save.h"
#include "field/castle/damage/castle_health_controller.h"
#include "home/match/finding_match_panel.h"
#include "home/progression/arenas/rank_up_panel.h"
#include "home/result/card_rewards_panel.h"
#include "home/result/chest_opening_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/result/end_screen_controller.h"
#include "home/result/enemy_trophy_selector.h"
#include "home/retention/leaderboard/animated_weekly_leaderboard_panel.h"
#include "home/retention/leaderboard/end_of_week_reward_panel.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/arenas/rank_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "tests/scenes/grounds.h"
#include "tests/scenes/scripted_player.h"
#include "tests/scenes/setting.h"
#include "tests/scenes/shopper.h"
#include "tests/scenes/started_game.h"
#include "ui/motion/pulling_hand.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

namespace {

class Career : public StartScreen {
protected:
    Career() : StartScreen({1000, 500}) {
        const char* soundFile = std::getenv("CAREER_SOUND");
        RunningGame::step = soundFile ? 1 / 60. : 0.05;
        if (soundFile) Loudspeaker::Mixer().Record(soundFile);
    }
    ~Career() override {
        RunningGame::step = usualStep;
        Loudspeaker::Mixer().StopRecording();
    }

    // The game is closed, and started again.
    void StartAgain() {
        const std::string service = Mistvale::Endpoints::Base();
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
        Mistvale::Endpoints::SetBase(service);
        DefineScenes();
        Scene::Load("BootScene");
    }

    // Until the game scene is there and uncovered.
    bool Arrive() {
        const bool isThere = PlayUntil([last = game.menu] {
            return !last && MainMenuController::Instance() && !LoadingScreen::Instance()->IsOpen;
        });
        game.menu = MainMenuController::Instance();
        game.battle = BattleController::Instance();
        return isThere;
    }

    static Vec2 MiddleOf(const SceneObject& object) {
        auto corners = object.Get<UiRect>()->WorldCorners();
        return ((corners[0] + corners[2]) / 2).XY();
    }
    static bool CanTouch(const Ref<SceneObject>& object) {
        if (!object || !object->IsActiveInHierarchy() || !object->Get<UiRect>()) return false;
        auto top = Pointer::TopmostAt(MiddleOf(*object));
        for (; top; top = top->Parent())
            if (top == object) return true;
        return false;
    }
    static void Press(Vec2 pixel) {
        Input::TellTouch(0, Touch::Phase::Began, pixel);
        RunningGame::PlayFor(0.1);
        Input::TellTouch(0, Touch::Phase::Ended, pixel);
        RunningGame::PlayFor(0.3);
    }

    static bool CanFight() {
        auto button = PanelController::Instance()->GetPanel<MenuPanel>()->battleButton;
        return button->IsInteractable() && CanTouch(button->Object()) &&
               !ConclusionController::Instance()->IsConclusionRunning();
    }
    // Does what the game points at, and otherwise taps what there is, until the next battle can begin.
    bool GoOn() {
        auto tutorial = TutorialController::Instance();
        for (int taps = 0; taps < 400; ++taps) {
            if (!tutorial) {  // another language begins the scene anew
                if (!Arrive()) return false;
                tutorial = TutorialController::Instance();
            }
            auto step = size_t(tutorial->tutorialIndex);
            auto lesson =
                step < tutorial->tutorialPoints.size() ? tutorial->tutorialPoints[step].objectToExpose : nullptr;
            const bool isTaught = tutorial->tutorialBackground->IsActive() && CanTouch(lesson);
            if (CanFight() && (!isTaught || lesson == tutorial->battleButton)) return true;
            std::vector<Ref<SceneObject>> choice;
            for (auto& button : SceneObject::FindAll<Button>())
                if (button->IsInteractable() && CanTouch(button->Object())) choice.push_back(button->Object());
            if (isTaught)
                Press(MiddleOf(*lesson));
            else if (choice.empty() || taps % 3 == 0)
                Press(Canvas::ScreenSize() / 2);
            else {
                auto button = choice[size_t(chance.Range(0, int(choice.size())))];
                trail += button->name + " ";
                Press(MiddleOf(*button));
            }
        }
        auto top = Pointer::TopmostAt(Canvas::ScreenSize() / 2);
        for (auto o = top; o; o = o->Parent()) trail += " < " + o->name;
        trail += " lesson " + std::to_string(tutorial->tutorialIndex) + " conclusion " +
                 std::to_string(ConclusionController::Instance()->IsConclusionRunning()) + " step " +
                 std::to_string(ConclusionController::Instance()->conclusionStepIndex);
        return false;
    }

    // An offer may come up first, and after the day's last chest the battle button reminds of the next five.
    void BeginBattle() {
        for (int tries = 0; tries < 5 && !PanelController::IsOpen<FindingMatchPanel>(); ++tries) {
            ASSERT_TRUE(GoOn()) << "no way to the battle button: " << trail;
            Press(MiddleOf(*PanelController::Find<MenuPanel>()->battleButton->Object()));
            game.PlayFor(1);
            const auto reminder = game.menu->resetDailyPopUp;
            if (reminder->isOpen)
                Press(MiddleOf(*reminder->Object()->GetAllInChildren<Tessaro::Button>().back()->Object()));
        }
    }

    void Fight(uint64_t seed) {
        ASSERT_TRUE(game.PlayUntil(60, [&] { return game.battle->matchStarted; }));
        EXPECT_FALSE(UnitsController::Instance()->playerUnits.empty());
        EXPECT_GT(game.battle->playerPixelCount, 0) << "his castle has no walls";
        ScriptedPlayer player(game, seed, 0.3f);
        // Driving is taught in the third battle. Before that nobody can, and there nobody fires who hasn't.
        auto tutorial = TutorialController::Instance();
        if (tutorial->AreBattlesStaged()) player.mobility = tutorial->IsStaged(StagedBattle::Driving);
        const double begin = Time::Now();
        const auto hand = ProjectileController::Instance()->tutorialAimPointer->Get<PullingHand>();
        while (Time::Now() - begin < 1500 && !game.battle->endedMatch)
            if (TutorialController::Instance()->gameElementTutorialIndex > 0)
                player.TakeTurn();
            else if (game.PlayUntil(5, [&] { return game.IsPlayersTurn(); }))
                RunningGame::Pull(hand->way), RunningGame::LetGo(hand->way);
        ASSERT_TRUE(game.PlayUntil(40, [] { return EndScreenController::Instance()->calledEnd; }));
        auto end = PanelController::Instance()->GetPanel<ConclusionPanel>();
        ASSERT_TRUE(game.PlayUntil(20, [&] { return CanTouch(end->continueButton); }));
        game.PlayFor(0.5);
        Press(MiddleOf(*end->continueButton));
    }

    // As much as there is money for.
    void Spend() {
        shopper.ClaimQuests();
        shopper.Train();
        auto editor = CastleBuildingController::Instance();
        auto money = CurrencyController::Instance();
        const auto places = editor->castleMaker->WhereCanAddElement();
        const int price = std::max(editor->GetAdditionPrice(), editor->GetSideAdditionPrice());
        if (places.empty() || !money->HasEnough(CurrencyType::Wood, price)) return;
        money->ChangeAmount(CurrencyType::Wood, -price, PlacementType::Castle_Buy);
        const int before = editor->GetCastleChunks();
        editor->AddPartAtIndex(places[size_t(chance.Range(0, int(places.size())))], true, true);
        RunningGame::PlayFor(2);
        EXPECT_EQ(editor->GetCastleChunks(), before + 1);
        // The forge counts what has grown when the menu comes back.
        PanelController::Find<MenuPanel>()->OnUnitsButtonClicked();
        RunningGame::PlayFor(1);
        PanelController::Instance()->SetActivePanels({typeid(MenuPanel)});
        RunningGame::PlayFor(3);
    }

    struct Purse {
        int coins = CurrencyController::Instance()->GetAmount(CurrencyType::Coin);
        int wood = CurrencyController::Instance()->GetAmount(CurrencyType::Wood);
        int gems = CurrencyController::Instance()->GetAmount(CurrencyType::Gems);
        int trophies = ArenaProgressionController::Instance()->GetCurrentTrophies();
        int battles = GameController::Instance()->GetGameAmount();
        int blocks = CastleBuildingController::Instance()->GetCastleChunks();
        bool operator==(const Purse&) const = default;
    };

    // Whoever leaves while the last battle is paid has got it once.
    void BreakOffWhilePaid() {
        auto conclusion = ConclusionController::Instance();
        ASSERT_TRUE(conclusion->gameConclusion);
        const int pay = conclusion->gameConclusion->coins, open = conclusion->conclusionStepIndex == 0 ? pay : 0;
        const int after = Purse().coins + open;
        ASSERT_TRUE(game.PlayUntil(10, [&] { return conclusion->conclusionStepIndex > 0; }));
        EXPECT_EQ(Purse().coins, after);
        StartAgain();
        ASSERT_TRUE(Arrive());
        game.PlayFor(2);
        EXPECT_GE(Purse().coins, after);
        EXPECT_LT(Purse().coins, after + pay) << "less comes out of the day's chest";
    }

    RunningGame game;
    Shopper shopper;
    RandomSource chance{1};
    std::string trail;

private:
    const double usualStep = RunningGame::step;
};

TEST_F(Career, LeadsOn) {
    Random::Seed(7);
    ASSERT_TRUE(Arrive());
    for (int number = 0; number < Setting("CAREER", 5) && !HasFatalFailure(); ++number) {
        trail.clear();
        if (number > 0) {
            ASSERT_TRUE(GoOn()) << "stuck before battle " << number << ": " << trail;
            Spend();
            ASSERT_TRUE(GoOn()) << "stuck after shopping: " << trail;
            Purse purse;
            if (number % 5 == 2) {
                StartAgain();
                ASSERT_TRUE(Arrive());
                EXPECT_EQ(purse, Purse());
                ASSERT_TRUE(GoOn()) << "stuck after a new start: " << trail;
            }
            BeginBattle();
        }
        Fight(uint64_t(number));
        if (HasFatalFailure()) return;
        ASSERT_TRUE(Arrive()) << "no way back from battle " << number;
        if (number == 3) BreakOffWhilePaid();
    }
}

// A career of many battles that nobody has to fight: whoever is meant to win does. All else is real: the menu pays, and
// a sensible player spends.
class LongCareer : public PlayerTest {
protected:
    static constexpr int battlesADay = 12, patience = 5;

    LongCareer() : PlayerTest({1000, 500}) { RunningGame::step = 0.05; }
    ~LongCareer() override { RunningGame::step = usualStep; }

    // How far the player has got.
    struct Estate {
        std::set<std::string> things;  // units, helpers, wheels, those who build and train, and ranks
        int arena = ArenaProgressionController::Instance()->GetCurrentArenaIndex() + 1;
        int blocks = CastleBuildingController::Instance()->GetCastleChunks();
        int walls = CastleBuildingController::Instance()->GetSumOfCastleValuesFromGrid();
        int deck = 0;  // all levels
        int forge = ForgeController::Instance()->GetCurrentLevel();
        int improvements = ForgeController::Instance()->GetForgeSaveData().accumulatedExp +
                           ForgeController::Instance()->GetForgeSaveData().storedExp;

        Estate() {
            for (const auto& card : CardController::Instance()->GetEquippedCards()) deck += card->level + 1;
            const auto add = [this](const auto& list, auto isThere, auto name) {
                for (const auto& one : list)
                    if (std::invoke(isThere, one)) things.insert(std::invoke(name, one));
            };
            auto utilities = UtilitiesController::Instance();
            add(CardController::Instance()->GetUnlockedCards(), &CardData::isUnlocked, &CardData::cardID);
            add(utilities->helperItemsSaveData, &HelperItemSaveData::discovered, &HelperItemSaveData::itemId);
            add(utilities->wheelsSaveData, &WheelSaveData::discovered, &WheelSaveData::wheelId);
            add(EngineersController::Instance()->engineersData, &EngineerData::unlocked, &EngineerData::engineerName);
            add(TrainersController::Instance()->trainersData, &TrainerData::unlocked, &TrainerData::trainerName);
            auto ranks = RankController::Instance();
            int rank = ranks->GetRankIndexBasedOnTrophies(ArenaProgressionController::Instance()->PaidTrophies());
            for (; rank > 0; --rank) things.insert(ranks->GetRankDataByIndex(rank).rankName);  // once reached
        }
        bool HasGrownSince(const Estate& before) const {
            return arena > before.arena || improvements > before.improvements || things != before.things;
        }
    };
    // How many of the next steps each pile would pay for, if the others were there.
    struct Piles {
        float coins = 0, pieces = 0, wood = 0;

        Piles() {
            auto cards = CardController::Instance();
            auto editor = CastleBuildingController::Instance();
            const auto money = [](CurrencyType type) { return float(CurrencyController::Instance()->GetAmount(type)); };
            const auto deck = cards->GetEquippedCards();
            for (const auto& card : deck) {
                coins += money(CurrencyType::Coin) / float(cards->GetRequiredCoinForUpgrade(card->level));
                pieces += (float(card->unusedPieces) + money(CurrencyType::WildCard)) /
                          float(cards->GetRequiredPiecesForUpgrade(card->level));
            }
            coins /= float(deck.size()), pieces /= float(deck.size());
            const auto walls = editor->castleMaker->WhereCanUpgrade();
            int price = Shopper::PriceOfNextBlock();
            if (editor->castleMaker->WhereCanAddElement().empty() && !walls.empty())
                price = CastleBuildingController::GetUpgradeWoodPrice(int(walls[walls.size() / 2].z) - 1);
            wood = money(CurrencyType::Wood) / float(price);
        }
    };
    struct Income {
        int coins = 0, wood = 0, gems = 0, wildCards = 0;

        void Add(int sign) {
            auto money = CurrencyController::Instance();
            coins += sign * money->GetAmount(CurrencyType::Coin);
            wood += sign * money->GetAmount(CurrencyType::Wood);
            gems += sign * money->GetAmount(CurrencyType::Gems);
            wildCards += sign * money->GetAmount(CurrencyType::WildCard);
        }
    };

    void SetClock() const {
        const int day = number / battlesADay, minute = 5 * (number % battlesADay);
        Mistvale::NetworkDateTime::UpdateNetworkDateTime(DateTime(2026, 3, 2, 17) + TimeSpan::FromDays(day) +
                                                         TimeSpan::FromMinutes(minute));
    }

    void Fight() {
        const bool isFought = fights && number % Setting("FOUGHT", 3) == 0;
        isFought ? FightForReal() : DrawResult();
        ++number;
        SetClock();
        game.EnterMenu();
        ComeHome();
    }

    void FightForReal() {
        const Estate own;
        const int victories = GameController::Instance()->GetWins();
        game.menu->PlayGame();
        ASSERT_TRUE(game.PlayUntil(60, [&] { return game.battle->matchStarted; })) << "no battle " << number;
        ScriptedPlayer player(game, luck * 1000 + uint64_t(number), Setting("AIM_ERROR", 2.5f) / 2.5f);
        const double begin = Time::Now();
        while (Time::Now() - begin < 1500 && player.TakeTurn()) {
        }
        ASSERT_TRUE(game.battle->endedMatch) << "battle " << number << " never ends";
        const int seconds = int(Time::Now() - begin);
        ASSERT_TRUE(game.PlayUntil(40, [] { return EndScreenController::Instance()->calledEnd; }));
        game.PlayFor(6);
        const bool isWon = GameController::Instance()->GetWins() > victories;
        wins += isWon;
        TellFight(own, isWon, seconds);
    }

    void TellFight(const Estate& own, bool isWon, int seconds) {
        const auto opponent = Ravelok::HumanLikeBots::HumanLikeBotController::Instance()->currentProfile;
        const auto health = CastleHealthController::Instance();
        const size_t mine = UnitsController::Instance()->playerUnits.size();
        const size_t theirs = UnitsController::Instance()->enemyUnits.size();
        const bool isDecided =
            mine == 0 || theirs == 0 || health->playerCastleDestroyed || health->enemyCastleDestroyed;
        std::ostringstream line;  // in one piece, as others may write, too
        line << "player " << luck << "\tbattle " << number << "\tarena " << own.arena << '\t'
             << (opponent->IsWinning() ? "strong" : "weak") << '\t' << (isWon ? "won" : "lost") << '\t'
             << (isDecided ? "decided" : "out of rounds") << "\tshots " << game.battle->turnCounter << "\tseconds "
             << seconds << "\tunits " << mine << '-' << theirs << "\tcastles " << health->playerHealthFactor << '-'
             << health->enemyHealthFactor << "\tblocks " << own.blocks << "\twalls "
             << float(own.walls) / float(own.blocks) << '-' << opponent->botAvgCastleUpgrade << "\tlevels "
             << float(own.deck) / float(CardController::Instance()->GetEquippedCards().size()) << '-'
             << opponent->botAvgUnitLevel + 1 << '\n';
        std::ofstream(fights, std::ios::app) << line.str() << std::flush;
    }

    void DrawResult() {
        auto deck = CardController::Instance()->GetEquippedCards();
        auto any = [&] { return deck[size_t(chance.Range(0, int(deck.size())))]->cardID; };
        EnemyTrophySelector::GetEnemyTrophies();
        GameController::Instance()->TrackBattleStart();
        QuestsProgressListener::BattlePlayed();
        for (const auto& card : deck) QuestsProgressListener::OnShotMade(card->cardID);
        const int arena = ArenaProgressionController::Instance()->GetCurrentArenaIndex();
        const bool isWon =
            !Ravelok::HumanLikeBots::HumanLikeBotController::Instance()->GenerateProfile(arena)->IsWinning();
        for (int hits = isWon ? 3 : 1; hits > 0; --hits)
            QuestsProgressListener::UnitDirectHit(), QuestsProgressListener::UnitDefeated();
        if (isWon) {
            QuestsProgressListener::UnitAwardedMVP(any());
            chance.Value() < 0.7f ? QuestsProgressListener::DefeatedAllUnits()
                                  : QuestsProgressListener::CastleDestroyed();
        }
        EndScreenController::Instance()->Book(isWon);
        wins += isWon;
    }

    // Looks at all that the last battle has brought.
    void ComeHome() {
        auto conclusion = ConclusionController::Instance();
        const auto isHome = [&] {
            if (conclusion->tapToContinueGO->IsActive()) {
                entrances += conclusion->newCardScreen->IsActive();
                conclusion->SetContinueConclusion(true);
                return false;
            }
            Leave<AnimatedWeeklyLeaderboardPanel>();
            Leave<EndOfWeekRewardPanel>();
            Leave<RankUpPanel>();
            Leave<ChestOpeningPanel>();
            if (auto cards = PanelController::Find<CardRewardsPanel>(); cards->isOpen) cards->ClosePanel();
            LoginStreakController::Instance()->dailyLoginPopup->Close();  // it is looked at later
            return !conclusion->IsConclusionRunning();
        };
        ASSERT_TRUE(game.PlayUntil(60, isHome)) << "still paying battle " << number;
        game.PlayFor(3);  // the forge hands out what it has found
    }
    template <class Panel>
    static void Leave() {
        if (auto panel = PanelController::Find<Panel>(); panel && panel->isOpen) panel->ForceClose();
    }

    int number = 0, wins = 0, entrances = 0;  // battles, victories, and units that were welcomed
    const uint64_t luck = std::getenv("CAREER_SEED") ? std::strtoull(std::getenv("CAREER_SEED"), nullptr, 10) : 7;
    RandomSource chance{luck};
    GameScene game{[this](SaveController& save) {
        SetClock();
        save.Save("UtilitiesAvailable", false, true);
    }};
    Shopper shopper;

private:
    const char* fights = std::getenv("BATTLE_LOG");
    const double usualStep = RunningGame::step;
};

TEST_F(LongCareer, AlwaysBringsSomethingNew) {
    const char* file = std::getenv("CAREER_LOG");
    std::ofstream book(file ? file : "/dev/null");
    const int battles = Setting("CAREER", file ? 300 : 15);
    Random::Seed(luck);
    Estate last;
    std::ostringstream news;
    Income income;
    int lastGrowth = 0, lastThing = 0, longestWait = 0, longestSilence = 0;
    book << "battles\twon\tarena\tcoins\twood\tgems\twild cards\tblocks\twalls\tdeck\tforge\twait\tsilence\t"
            "coins pay\tpieces pay\twood pays\tnew\n";
    while (number < battles && !HasFatalFailure()) {
        income.Add(-1);
        Fight();
        shopper.Fetch();
        income.Add(+1);
        shopper.Spend();

        const Estate now;
        if (now.HasGrownSince(last)) lastGrowth = number;
        if (now.things != last.things || now.blocks > last.blocks) lastThing = number, news << number << ' ';
        if (now.blocks > last.blocks) news << "block ";
        for (const std::string& thing : now.things)
            if (!last.things.contains(thing)) news << thing << ' ';
        EXPECT_LE(number - lastGrowth, patience) << "nothing new since battle " << lastGrowth;
        EXPECT_EQ(entrances, now.arena - 1) << "somebody came without a word";
        longestWait = std::max(longestWait, number - lastGrowth);
        longestSilence = std::max(longestSilence, number - lastThing);
        last = now;
        if (number % 10 != 0) continue;
        book << number;
        for (int value : {wins, now.arena, income.coins, income.wood, income.gems, income.wildCards, now.blocks,
                          now.walls, now.deck, now.forge, longestWait, longestSilence})
            book << '\t' << value;
        const Piles left;
        for (float pile : {left.coins, left.pieces, left.wood}) book << '\t' << std::round(10 * pile) / 10;
        book << '\t' << std::exchange(news, {}).str() << std::endl;
        income = {};
        longestWait = longestSilence = 0;
    }
}

// Castles as large and strong as they get, on all that a battle can stand on.
class SpecialGrounds : public PlayerTest, public testing::WithParamInterface<const char*> {
protected:
    SpecialGrounds() : PlayerTest({1000, 500}) { RunningGame::step = 0.05; }
    ~SpecialGrounds() override { RunningGame::step = usualStep; }

private:
    const double usualStep = RunningGame::step;
};

TEST_P(SpecialGrounds, BearLargeCastles) {
    const std::string kind = GetParam();
    Random::Seed(3);
    GameScene game([](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 9);
        save.Save("CurrentTrophies", false, 2500);
        save.Save("HighestTrophyCount", false, 2500);
        CastleGrid grid = CastleGrid::NewGame();
        for (int i = 0; i < 16 && !grid.WhereCanAdd().empty(); ++i) {
            const auto cells = grid.WhereCanAdd();
            grid.Set(cells[size_t(Random::Range(0, int(cells.size())))], 1);
        }
        for (auto cell : grid.Blocks()) grid.Set(cell, CastleBuildElements::Levels());
        CastleSave::Save(grid);
        // Rooms that this castle doesn't have.
        save.Save("UnitsInCastle", false, std::vector<UnitCastlePosition>{{0, {1, 0}}, {1, {1, 0}}});
    });
    ChooseGround(kind);
    game.menu->PlayGame();
    ASSERT_TRUE(game.PlayUntil(60, [&] { return game.battle->matchStarted; }));
    EXPECT_GE(UnitsController::Instance()->playerUnits.size(), 2u) << "everybody finds a room";
    for (const auto& castle : game.battle->castles)
        EXPECT_LT(std::abs(std::remainder(castle->bottomPoint->transform.Angle(), 360.f)), 25) << "about to tip over";
    game.PlayFor(1.5);
    KeepShot("ground_" + kind);
    ScriptedPlayer player(game, 3);
    EXPECT_TRUE(player.TakeTurn());
}

INSTANTIATE_TEST_SUITE_P(All, SpecialGrounds, testing::Values("Islands", "Movers", "Tower"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
