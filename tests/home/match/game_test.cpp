// Who the player is, whom they meet, and how a battle begins and is booked.
#include <gmock/gmock.h>

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "engine/app/application.h"
#include "home/match/leaderboard_controller.h"
#include "home/match/match_making_controller.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "tests/core/game_world.h"
#include "ui/loading_panel.h"

using Quillon::Distribution::Localization;

namespace {

class Game : public GameWorld {
protected:
    Game() { Begin(); }
    void Begin() {
        Start<SOHolder, GameController, LeaderboardController, MatchMakingController, ArenaProgressionController>();
        game = GameController::Instance();
        matches = MatchMakingController::Instance();
    }
    // Wins and losses in a row, as letters.
    void Fight(std::string_view results) {
        for (char result : results) game->UpdatePlayerBattleStats(result == 'W');
    }

    Ref<GameController> game;
    Ref<MatchMakingController> matches;
};

TEST_F(Game, CountsStreaksInBothDirections) {
    Fight("WWW");
    EXPECT_EQ(game->GetWinStreak(), 3);
    EXPECT_EQ(game->GetWinStreakDifficulty(), 3);
    Fight("L");
    EXPECT_EQ(game->GetWinStreak(), -1);
    EXPECT_EQ(game->GetWinStreakDifficulty(), 0) << "half of 3, and at least one less";
    Fight("LW");
    EXPECT_EQ(game->GetWinStreak(), 1);

    Begin();
    EXPECT_EQ(game->GetPlayerStats().winStreakBest, 3);
    EXPECT_EQ(game->GetWins(), 4);
    EXPECT_EQ(game->GetLoses(), 2);
}

TEST_F(Game, GivesEveryPlayerANameThatLasts) {
    EXPECT_EQ(game->GetPlayerName(), "You");
    Localization::ForceLanguage("DE");
    Begin();
    EXPECT_EQ(game->GetPlayerName(), "Du");
    Localization::ForceLanguage("");

    std::string told;
    game->OnNameChange.Add(game, [&](std::string name) { told = name; });
    game->ApplyNameChangeLocally("Brom");
    EXPECT_EQ(told, "Brom");
    Begin();
    EXPECT_EQ(game->GetPlayerName(), "Brom");
    // What older versions have saved for a player without a name, in the language of that day.
    game->ApplyNameChangeLocally("Du");
    Begin();
    EXPECT_EQ(game->GetPlayerName(), "You");
}

TEST_F(Game, TakesTheWaitingSignAwayWhateverHappens) {
    game->loadingPanel = SceneObject::Create("Loading")->Add<LoadingPanel>();
    game->OnShareButtonClick();  // there is no menu that could open it
    Frames(2);
    EXPECT_FALSE(TakeErrors().empty());
    EXPECT_FALSE(game->loadingPanel->Object()->IsActive());
}

TEST_F(Game, SavesPlayTimeWhenThePlayerLeaves) {
    Frames(150, 0.1);
    Application::onPaused(false);
    EXPECT_EQ(saves->GetString("PlayerStats"), "");
    Application::onPaused(true);
    Begin();
    EXPECT_NEAR(game->GetPlayerStats().playtime, 15, 1);
}

TEST_F(Game, CountsNoPlayTimeWhileThePlayerIsAway) {
    Frames(50, 0.1);
    Application::onPaused(true);
    Frames(600, 0.1);
    Application::onPaused(false);
    Frames(50, 0.1);
    EXPECT_NEAR(game->GetPlayerStats().playtime, 10, 1);
}

TEST_F(Game, TellsABotFromTheStartWhenToWait) {
    game->TrackBattleStart();
    EXPECT_EQ(game->gameSection, GameSection::inGame);
    Frames(58, 0.05);
    EXPECT_FALSE(game->enterInGameStateDelayOver);
    Frames(4, 0.05);
    EXPECT_TRUE(game->enterInGameStateDelayOver);
    EXPECT_EQ(game->GetGameLength(), 3);
}

TEST_F(Game, LooksForOpponentsOfThePlayersRank) {
    Ravelok::BotConfig::Init();
    auto player = ArenaProgressionController::Instance();
    player->currentTrophies = 450;
    player->currentArenaIndex = 2;
    EXPECT_EQ(matches->CalculateTargetTrophies(), std::pair(450, 10));
    Fight("WWW");
    EXPECT_EQ(matches->CalculateTargetTrophies().first, 462);
    Fight("WWW");
    EXPECT_EQ(matches->CalculateTargetTrophies().first, 470) << "a long streak counts no more than 20";
    Fight("LL");
    EXPECT_EQ(matches->CalculateTargetTrophies().first, 442);
    player->currentTrophies = 301;
    EXPECT_EQ(matches->CalculateTargetTrophies().first, 300) << "never from another arena";

    EXPECT_EQ(MatchMakingController::WinIndexShift(0.15f), -25);
    EXPECT_EQ(MatchMakingController::WinIndexShift(0.5f), 0);
    EXPECT_EQ(MatchMakingController::WinIndexShift(0.85f), 15);
}

TEST_F(Game, SendsEveryoneToABotWhileThereIsNoList) {
    int bots = 0;
    matches->StartMatchmaking([](const MatchedPlayerData&) { FAIL(); }, [&] { ++bots; });
    EXPECT_EQ(bots, 1);
    EXPECT_FALSE(matches->IsMatchmakingInProgress());
    EXPECT_EQ(matches->GetEffectiveEnemyUserId(), "");
}

TEST_F(Game, HasNamesForManyOpponents) {
    auto names = LeaderboardController::Instance()->names;
    EXPECT_GE(names.size(), 300u);
    EXPECT_THAT(names, testing::Each(testing::Not(testing::IsEmpty())));
}

TEST_F(Game, FindsArenasByPlaceAndByNumber) {
    auto holder = SOHolder::Instance();
    int count = int(holder->GetArenas().size());
    EXPECT_EQ(holder->GetArenaData(-3).arenaIndex, 0);
    EXPECT_EQ(holder->GetArenaData(count + 1).arenaIndex, 1);
    EXPECT_EQ(holder->GetArenaDataByArenaIndex(4).arenaIndex, 4);
    EXPECT_EQ(holder->GetArenaDataByArenaIndex(999).arenaIndex, 0);
}

}  // namespace
