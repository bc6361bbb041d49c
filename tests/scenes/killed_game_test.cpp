// A game that ends in the middle of something: whoever starts it again has the same as everybody else.
#include "core/save/long_text.h"
#include "devtools/debug_controller.h"
#include "field/battle/battle_ending.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/retention/leaderboard/weekly_leaderboard_data.h"
#include "home/shell/agenda.h"
#include "player/career/player_stats.h"
#include "tests/scenes/belongings.h"
#include "tests/scenes/way_back.h"
#include "ui/panel_controller.h"

namespace {

constexpr int lessonBeforeNewUnit = 11;

class KilledGame : public PlayerTest {
protected:
    KilledGame() : PlayerTest({1000, 500}) { RunningGame::step = 0.05; }
    ~KilledGame() override { RunningGame::step = usualStep; }

    // What a frame leaves on the disk, each time that it is something else.
    struct Moment {
        std::string when, document;
    };
    void Remember(const std::string& when) {
        std::string document = LongText::Load("LocalGameComputeData");
        if (moments.empty() || moments.back().document != document) moments.push_back({when, std::move(document)});
    }
    static void StartFrom(const Moment& moment) {
        Preferences::Device().DeleteAll();
        Mistvale::GameDataManager::Instance()->BeginWith(FromText<Mistvale::GameData>(moment.document, moment.when));
    }
    // Whenever the game is killed, whoever starts it again ends up with the same.
    void ExpectFromEachMoment(const Belongings& whole) {
        const auto all = std::exchange(moments, {});
        for (const Moment& moment : all) {
            GameScene game([&](SaveController&) { StartFrom(moment); });
            SeeItPaid();
            EXPECT_EQ(Belongings::Now(), whole) << moment.when;
        }
    }

    // Taps through all that the menu shows after a battle.
    void SeeItPaid() {
        Remember("in the menu");
        const auto conclusion = ConclusionController::Instance();
        const auto isPaying = [&] { return conclusion->IsConclusionRunning() || Agenda::Instance()->IsBusy(); };
        for (int i = 0; i < 1200 && isPaying(); ++i) {
            if (i % 20 == 0) {
                const auto out = WayOut::Nearest();
                const Vec2 at = out ? MiddleOf(*out->Object()) : Canvas::ScreenSize() * Vec2(0.5f, 0.12f);
                for (auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
                    Input::TellTouch(0, phase, at);
                    RunningGame::PlayFor(0.05);
                }
            }
            RunningGame::PlayFor(0.05);
            Remember("paying, step " + std::to_string(conclusion->conclusionStepIndex));
        }
        EXPECT_FALSE(isPaying());
    }

    std::vector<Moment> moments;

private:
    static inline const double usualStep = RunningGame::step;
};

// The victory leads into the next arena, with all that it brings.
TEST_F(KilledGame, HasPaidAVictoryOnce) {
    Belongings whole;
    {
        GameScene game([](SaveController& save) {
            save.Save("TutorialIndex", false, lessonBeforeNewUnit);
            save.Save("CurrentTrophies", false, 95);
            save.Save("HighestTrophyCount", false, 95);
            save.Save("PlayerStats", false, PlayerStats::SaveData{.wins = 6, .losses = 1, .gameAmount = 7});
        });
        DebugController::isSpeedUp = true;
        game.menu->PlayGame();
        ASSERT_TRUE(RunningGame::PlayUntil(60, [&] { return game.battle->matchStarted; }));
        DebugController::isSpeedUp = false;
        game.battle->Start(game.battle->ending->ShowEndingReason(true, false));
        const auto goOn = PanelController::Find<ConclusionPanel>()->continueButton;
        for (int i = 0; i < 800 && !IsInReach(*goOn); ++i) {
            RunningGame::PlayFor(0.05);
            if (!game.battle->endedMatch) continue;
            Remember("celebrating");
        }
        game.EnterMenu();
        SeeItPaid();
        whole = Belongings::Now();
    }
    EXPECT_EQ(whole.arena, 1);
    EXPECT_EQ(whole.units, 3);
    EXPECT_EQ(whole.lesson, lessonBeforeNewUnit + 1);
    EXPECT_GT(moments.size(), 4u);
    ExpectFromEachMoment(whole);
}

TEST_F(KilledGame, HasPaidTheWeeksRaceOnce) {
    Belongings whole;
    {
        GameScene game([](SaveController& save) {
            save.Save("EndOfWeekAchievedReward", false, EndOfWeekAchievedReward{8, 4000, 300});
        });
        SeeItPaid();
        whole = Belongings::Now();
    }
    EXPECT_GE(whole.purse[0], 4000);
    EXPECT_GE(moments.size(), 1u);
    ExpectFromEachMoment(whole);
}

}  // namespace
