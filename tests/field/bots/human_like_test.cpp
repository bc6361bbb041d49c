// Opponents that feel like people: how often they are meant to lose, and what they bring.
#include <map>
#include <numeric>

#include "core/game_settings.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"
#include "engine/math/random.h"
#include "field/bots/arena_logs_manager.h"
#include "field/bots/human_like_aim_adaptation.h"
#include "field/bots/human_like_aim_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_debug_logger.h"
#include "field/bots/human_like_castle_builder.h"
#include "field/bots/human_like_purchase_boost_tracker.h"
#include "field/bots/human_like_unit_deck_builder.h"
#include "field/bots/player_profile_fetcher.h"
#include "field/castle/castle_build_elements.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/helper_item_so.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/core/game_world.h"

using namespace Ravelok::HumanLikeBots;

namespace {

using Grid = HumanLikeCastleBuilder::Grid;

class HumanLikeBots : public GameWorld {
protected:
    HumanLikeBots() {
        Random::Seed(11);
        Start<CurrencyController, ArenaProgressionController, TutorialController, UnitsHolder, CardController,
              PlayerProfileFetcher, HumanLikeAimAdaptation, HumanLikeBotController, HumanLikePurchaseBoostTracker>();
        TutorialController::Instance()->gameElementTutorialIndex = 3;
        bots = HumanLikeBotController::Instance();
        bots->stats.previousGameWon = true;
        bots->stats.previousOpponentType = BotTier::Winning;
    }

    float ShareOfWeak(int arena) const {
        int weak = 0;
        for (int i = 0; i < 4000; ++i) weak += !bots->GenerateProfile(arena)->IsWinning();
        return float(weak) / 4000;
    }
    void MakeCurrent(BotTier tier, BotPayerType payerType = BotPayerType::F2P) const {
        bots->currentProfile = std::make_shared<HumanLikeBotProfile>();
        bots->currentProfile->tier = tier;
        bots->currentProfile->payerType = payerType;
    }
    // Columns of blocks, each as high as told, from the tenth column on.
    static void SaveCastle(std::vector<int> heights, int level) {
        Grid grid(20, std::vector<int>(20));
        for (size_t i = 0; i < heights.size(); ++i)
            for (int row = 0; row < heights[i]; ++row) grid[size_t(row)][9 + i] = level;
        SaveController::Instance()->Save("PlayerCastle", false, grid);
    }

    Ref<HumanLikeBotController> bots;
};

TEST_F(HumanLikeBots, LoseAsOftenAsTheyShould) {
    // One in twenty is made easy whatever the plan says.
    auto expected = [](float target) { return 0.05f + 0.95f * target; };
    for (int arena : {0, 3, 9, 30})
        EXPECT_NEAR(ShareOfWeak(arena), expected(bots->GetTargetWinRate(arena)), 0.03) << "arena " << arena;

    float usual = bots->GetTargetWinRate(2);
    bots->stats.winStreak = 5;
    EXPECT_NEAR(ShareOfWeak(2), expected(usual * 0.512f), 0.03) << "after five wins in a row";
    EXPECT_NEAR(ShareOfWeak(0), expected(bots->GetTargetWinRate(0)), 0.03) << "beginners may go on winning";
    bots->stats.winStreak = 0;
    bots->stats.loseStreak = 4;
    EXPECT_NEAR(ShareOfWeak(2), expected(usual + 0.36f * (1 - usual)), 0.03) << "after four losses in a row";

    bots->stats.previousOpponentType = BotTier::Losing;
    bots->stats.previousGameWon = false;
    EXPECT_EQ(ShareOfWeak(20), 1) << "who has lost to a weak one meets another";
}

TEST_F(HumanLikeBots, RememberHowThePlayerDoes) {
    struct Match {
        const char* what;
        BotTier opponent;
        bool won;
        float before, lowest, highest;
    };
    const Match matches[] = {{"lost to a weak one", BotTier::Losing, false, 0.3f, 0.15f, 0.21f},
                             {"lost to a strong one", BotTier::Winning, false, 0.3f, 0.3f, 0.3f},
                             {"beat a weak one", BotTier::Losing, true, 0.3f, 0.3f, 0.3f},
                             {"beat a strong one", BotTier::Winning, true, 0.3f, 0.5f, 0.7f},
                             {"beat a strong one again", BotTier::Winning, true, 0.9f, 1, 1}};
    for (const Match& match : matches) {
        MakeCurrent(match.opponent);
        bots->stats.winIndex = match.before;
        bots->UpdateWinIndex(match.won);
        EXPECT_GE(bots->GetWinIndex(), match.lowest - 1e-5f) << match.what;
        EXPECT_LE(bots->GetWinIndex(), match.highest + 1e-5f) << match.what;
    }
    EXPECT_EQ(bots->GetWinStreak(), 3);
    auto saved = SaveController::Instance()->Load<HumanLikeBotStats>(HumanLikeBotController::STATS_KEY, false);
    EXPECT_EQ(saved.winIndex, 1);
    EXPECT_EQ(saved.previousOpponentType, BotTier::Winning);
}

// How the player fares against classic ones says nothing about him against these.
TEST_F(HumanLikeBots, CountOnlyTheirOwnBattles) {
    auto boost = HumanLikePurchaseBoostTracker::Instance();
    SaveCastle({2, 2}, 1);
    boost->OnPurchaseComplete(30);
    for (bool isTheirs : {false, true}) {
        Ravelok::BotConfig::Install({.humanLikeBots = isTheirs});
        for (bool hasWon : {false, true}) GameController::onBattleBooked(hasWon);
        EXPECT_EQ(bots->GetLoseStreak(), int(isTheirs));
        EXPECT_EQ(boost->BoostGamesRemaining(), 10 - int(isTheirs));
    }
}

TEST_F(HumanLikeBots, WalkTheirShotsIn) {
    MakeCurrent(BotTier::Losing);
    auto& profile = *bots->currentProfile;
    auto adaptation = HumanLikeAimAdaptation::Instance();
    while (!adaptation->ShouldTriggerAdaptation(&profile)) adaptation->ResetForNewBattle();

    int unit = adaptation->GetPreferredAdaptationUnit(&profile, 4);
    Vec3 way = adaptation->GetAdaptationOffsetDirection();
    for (float factor : {2.f, 1.7f, 1.4f, 1.1f}) {
        Vec3 offset = HumanLikeAimController::CalculateAimOffset(&profile, HumanLikeConfig::Instance(), unit);
        const float usual = HumanLikeAimController::GetLastCalculatedMaxOffset();
        EXPECT_NEAR(Distance(offset, way * (usual * factor)), 0, 0.001)
            << "always to the same side, and less each time";
        adaptation->RecordShot(unit);
    }
    EXPECT_EQ(adaptation->GetAimOffsetMultiplier(&profile, unit), 1);
    bool hasChanged = false;
    for (int i = 0; i < 100; ++i) hasChanged |= adaptation->GetPreferredAdaptationUnit(&profile, 4) != unit;
    EXPECT_TRUE(hasChanged) << "others want to fire too";
    EXPECT_EQ(adaptation->GetPreferredAdaptationUnit(&profile, 0), -1);
}

TEST_F(HumanLikeBots, CanBeKeptFromTheirTricks) {
    auto plain = std::make_shared<HumanLikeBotConfigSO>(*bots->botConfig);
    plain->aimConfig.enableAimAdaptation = false;
    plain->enablePurchaseBoost = false;
    plain->premiumUnitConfig.excludedUnitIds = {};
    plain->forcePayerType = ForcePayerType::ForceF2P;
    bots->botConfig = plain;

    MakeCurrent(BotTier::Losing);
    for (int battle = 0; battle < 50; ++battle)
        EXPECT_FALSE(HumanLikeAimAdaptation::Instance()->ShouldTriggerAdaptation(bots->currentProfile.get()));
    HumanLikePurchaseBoostTracker::Instance()->OnPurchaseComplete(50);
    EXPECT_EQ(HumanLikePurchaseBoostTracker::Instance()->BoostGamesRemaining(), 0);
    for (int match = 0; match < 200; ++match) {
        auto deck = HumanLikeUnitDeckBuilder::BuildDeck(*bots->GenerateProfile(8));
        for (const auto& card : deck) EXPECT_NE(card->cardID, "Crow") << "is as legendary as others now";
    }
}

// Whether everything stands on something, or at least beside it.
bool Holds(const Grid& grid) {
    for (size_t row = 1; row < grid.size(); ++row)
        for (size_t column = 1; column < 19; ++column) {
            auto& storey = grid[row];
            bool isHeld = grid[row - 1][column] > 0 || (grid[row - 1][column - 1] > 0 && storey[column - 1] > 0) ||
                          (grid[row - 1][column + 1] > 0 && storey[column + 1] > 0);
            if (storey[column] > 0 && !isHeld) return false;
        }
    return true;
}

TEST_F(HumanLikeBots, BuildCastlesThatSuitThePlayers) {
    const std::vector<int> castles[] = {{2, 2}, {2, 3, 2}, {3, 4, 4, 2}, {3, 4, 5, 4, 3}};
    for (const auto& heights : castles)
        for (int i = 0; i < 400; ++i) {
            int level = 1 + i % 4;
            SaveCastle(heights, level);
            int own = HumanLikeCastleBuilder::GetPlayerTotalBlocks();
            bots->stats.winIndex = float(i % 5) / 4;
            auto profile = bots->GenerateProfile(i % 12);
            Grid grid = HumanLikeCastleBuilder::BuildCastle(*profile);
            int blocks = HumanLikeCastleBuilder::CountBlocksInGrid(grid), sum = 0;
            for (auto& row : grid)
                for (int cell : row) sum += cell;
            ASSERT_TRUE(Holds(grid));
            ASSERT_GE(blocks, 4);
            ASSERT_LE(blocks, 21);
            ASSERT_NEAR(blocks, own, 5 + 0.3 * own);
            ASSERT_LE(sum, blocks * CastleBuildElements::Levels());
            bool isStrong = profile->IsWinning() && !profile->isDomination;
            ASSERT_GE(sum, isStrong ? std::min(own * level, blocks * CastleBuildElements::Levels()) : blocks);
        }
}

TEST_F(HumanLikeBots, BringUnitsOfTheirArena) {
    auto cards = CardController::Instance();
    for (auto& card : cards->GetEquippedCards()) card->level = 5;
    auto holder = UnitsHolder::Instance();
    for (int i = 0; i < 600; ++i) {
        auto profile = bots->GenerateProfile(i % 15);
        profile->actualTotalBlocks = 12;
        profile->deckSize = HumanLikeBotProfile::GetDeckSizeForArena(*profile);
        auto deck = HumanLikeUnitDeckBuilder::BuildDeck(*profile);
        ASSERT_EQ(int(deck.size()), profile->deckSize) << "in arena " << profile->arenaIndex;
        std::set<std::string> ids;
        for (auto& card : deck) {
            auto unit = holder->GetUnitDataById(card->cardID);
            ids.insert(card->cardID);
            ASSERT_LE(unit->unlockedAtArenaIndex, profile->arenaIndex);
            bool isLegend = unit->rarityDesign->rarityType == RarityType::Legendary && unit->cardID != "Crow";
            ASSERT_FALSE(isLegend && !profile->IsPayer()) << unit->cardID;
            bool isWeak = !profile->IsWinning() && !profile->isDomination;
            ASSERT_LE(card->level, isWeak ? 7 : 99);
        }
        ASSERT_EQ(ids.size(), deck.size()) << "one of each";
    }
}

// Or the winner would be known before the first shot.
TEST_F(HumanLikeBots, BringSoldiersAboutAsGoodAsThePlayers) {
    constexpr int own = 20;
    for (auto& card : CardController::Instance()->GetEquippedCards()) card->level = own;
    for (float winIndex : {0.f, 1.f}) {
        bots->stats.winIndex = winIndex;
        std::map<BotTier, std::vector<float>> levels;
        for (int i = 0; i < 400; ++i) {
            auto profile = bots->GenerateProfile(5);
            HumanLikeUnitDeckBuilder::BuildDeck(*profile);
            levels[profile->tier].push_back(profile->botAvgUnitLevel);
        }
        for (const auto& [tier, each] : levels)
            EXPECT_NEAR(std::accumulate(each.begin(), each.end(), 0.f) / float(each.size()), own, 1.5f)
                << (tier == BotTier::Winning ? "strong" : "weak") << " ones at " << winIndex;
    }
}

// Even if the player owns it. Only legends come from elsewhere, with opponents who pay.
TEST_F(HumanLikeBots, BringNothingThatNoArenaUnlocks) {
    auto countOf = [&](const char* id, int arena) {
        int count = 0;
        for (int i = 0; i < 300; ++i) {
            auto profile = bots->GenerateProfile(arena);
            profile->deckSize = 4;
            for (auto& card : HumanLikeUnitDeckBuilder::BuildDeck(*profile)) count += card->cardID == id;
        }
        return count;
    };
    CardController::Instance()->GetUnitCardData("Spike")->isUnlocked = true;
    EXPECT_EQ(countOf("Spike", 3), 0);
    EXPECT_GT(countOf("Fairy", 4), 0) << "the legend of those who pay";
    EXPECT_EQ(countOf("Fairy", 1), 0);
}

// Where a beginner hits them.
TEST_F(HumanLikeBots, StandLowAndInFrontInTheirFirstCastles) {
    HumanLikeBotProfile profile;
    for (int time = 0; time < 50; ++time) {
        std::vector<Ref<SceneObject>> rooms;
        for (int i = 0; i < 12; ++i) {
            rooms.push_back(SceneObject::Create("Room"));
            rooms.back()->transform.SetPosition(Vec3(float(i % 4), float(i / 4)) * 1.5f);
        }
        std::vector<Ref<UnitData>> units(UnitsHolder::Instance()->units.begin(),
                                         UnitsHolder::Instance()->units.begin() + 3);
        HumanLikeCastleBuilder::SortSpawnPointsForHumanLikeBot(rooms, units, profile);
        for (int i = 0; i < 3; ++i) {
            const Vec3 place = rooms[size_t(i)]->transform.Position();
            EXPECT_LE(place.x + place.y, 1.5f) << "in the corner, or next to it";
        }
    }
}

TEST_F(HumanLikeBots, CarryHelpersThatTheirForgeAllows) {
    auto utilities = SceneObject::Create("Controller")->Add<UtilitiesController>();
    utilities->Init();
    auto gun = std::make_shared<HelperItemSO>(), wall = std::make_shared<HelperItemSO>(*gun);
    gun->ID = "GUN";
    wall->ID = "WALL";
    wall->itemType = HelperItemType::Defensive;
    wall->unlocksAtForgeLevel = 99;
    utilities->helperItemsData = {gun, wall};
    bots->stats.winIndex = 1;
    for (int i = 0; i < 200; ++i) {
        auto profile = bots->GenerateProfile(12);
        ASSERT_EQ(profile->offensiveHelperId, "GUN");
        ASSERT_GE(profile->offensiveHelperLevel, 1);
        ASSERT_LE(profile->offensiveHelperLevel, 5);
        ASSERT_EQ(profile->defensiveHelperId, "");
    }
}

TEST_F(HumanLikeBots, HoldBackAfterAPurchase) {
    auto boost = HumanLikePurchaseBoostTracker::Instance();
    SaveCastle({2, 2}, 1);
    boost->OnGemPurchase(49, 5);
    EXPECT_EQ(boost->BoostGamesRemaining(), 0);
    boost->OnPurchaseComplete(30);
    EXPECT_EQ(boost->BoostGamesRemaining(), 10);
    SaveCastle({3, 4, 5, 4, 3}, 4);
    EXPECT_EQ(boost->GetBoostInterpolatedBaseline(0.5f, false).blocks, 4) << "as strong as the player was";
    MakeCurrent(BotTier::Winning);
    bots->UpdateWinIndex(true);
    EXPECT_EQ(bots->GetWinStreak(), 0) << "what was bought isn't skill";
    for (int game = 0; game < 5; ++game) boost->ConsumeBoostGame();
    int halfway = boost->GetBoostInterpolatedBaseline(0.5f, false).blocks;
    EXPECT_GT(halfway, 8);
    EXPECT_LT(halfway, 15);
    boost->OnPurchaseComplete(100);
    boost->OnPurchaseComplete(100);
    EXPECT_EQ(boost->BoostGamesRemaining(), 20);
    for (int game = 0; game < 25; ++game) boost->ConsumeBoostGame();
    EXPECT_EQ(boost->GetBoostInterpolatedBaseline(0.5f, false).blocks, 19);
}

TEST_F(HumanLikeBots, CanPlayWithWhatAnotherPlayerHasSaved) {
    SaveCastle({2, 1}, 3);
    CardController::Instance()->GetUnitCardData("Scout")->level = 6;
    CardController::Instance()->Save();
    CardData::SaveData cards;
    for (auto& card : CardController::Instance()->unitsCards) cards.unitsCards.push_back(*card);
    Json units = Json::Object{{"Units", Json(Json::Object{{"value", ToJson(cards)}})}};
    Json castle = Json::Object{{"PlayerCastle", ToJson(HumanLikeCastleBuilder::GetPlayerCastleGrid())}};

    auto fetcher = PlayerProfileFetcher::Instance();
    FetchedPlayerProfile fetched{.UserId = "somebody", .IsValid = true};
    fetcher->ParseUnitsData(fetched, units);
    fetcher->ParseCastleData(fetched, castle);
    MakeCurrent(BotTier::Winning);
    bots->ApplyFetchedProfile(fetched);
    auto& profile = *bots->currentProfile;
    EXPECT_EQ(profile.unitIds, (std::vector<std::string>{"Wrecker", "Scout"}));
    EXPECT_EQ(profile.unitLevels, (std::vector{0, 6}));
    EXPECT_EQ(profile.castleGrid[1][10], 3) << "the enemy's castle looks the other way";
    EXPECT_EQ(HumanLikeCastleBuilder::BuildCastle(profile), profile.castleGrid);
    profile.unitIds[0] = "FromTomorrow";
    const auto deck = HumanLikeUnitDeckBuilder::BuildDeck(profile);
    ASSERT_EQ(deck.size(), 1u) << "this game lacks one of them";
    EXPECT_EQ(deck[0]->level, 6);

    FetchedPlayerProfile broken;
    fetcher->ParseUnitsData(broken, Json::Parse(R"({"Units": {"unitsCards": 7}})"));
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(broken.EquippedUnits.empty());
}

TEST_F(HumanLikeBots, AreWrittenDownForWhoAsksForIt) {
    MakeCurrent(BotTier::Losing);
    auto& profile = *bots->currentProfile;
    profile.targetWinRate = 0.85f;
    profile.arenaIndex = 5;
    bots->UpdateWinIndex(true);
    EXPECT_FALSE(std::filesystem::exists(ArenaLogsManager::FilePath()));

    WriteFile(ArenaLogsManager::FilePath(), R"({"recordingEnabled": true})");
    ArenaLogsManager::Load();
    for (int i = 0; i < 10; ++i) bots->UpdateWinIndex(i < 7);
    profile.arenaIndex = 2;
    bots->UpdateWinIndex(false);
    auto log = FromText<ArenaLogsDataContainer>(ArenaLogsManager::GetJsonData());
    ASSERT_EQ(log.arenaStats.size(), 2u);
    EXPECT_EQ(log.arenaStats[0].arenaIndex, 2);
    const ArenaStats& stats = log.arenaStats[1];
    EXPECT_EQ(stats.winsVsLosingBot, 7);
    EXPECT_EQ(stats.expectedLosingBots, 8);
    EXPECT_EQ(stats.battles.back().battleIndex, 10);
    EXPECT_NEAR(stats.winRateDelta, -0.15, 0.001);
    ArenaLogsManager::Load();
    EXPECT_EQ(ArenaLogsManager::Data().arenaStats.size(), 2u);
}

TEST_F(HumanLikeBots, ExplainThemselvesOnlyToWhoWritesThemDown) {
    std::vector<std::string> lines;
    auto others = Log::Listen([&](Log::Level, std::string_view line) { lines.emplace_back(line); });
    HumanLikeBotDebugLogger::LogDecision(3, "drives", "closer", "", "to a strip");
    EXPECT_TRUE(lines.empty());
    ArenaLogsManager::SetRecordingEnabled(true);
    HumanLikeBotDebugLogger::LogDecision(3, "drives", "closer", "", "to a strip");
    EXPECT_EQ(lines, std::vector<std::string>{"[HumanLikeBot] Round 3: drives, closer, to a strip"});
    Log::Listen(others);
}

}  // namespace
