// Opponents that feel like people, in a real battle: what they shoot at, and what they make of gates and crates.
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/battle/faster_match_ab.h"
#include "field/battle/roster/units_controller.h"
#include "field/bots/enemy_aim_controller.h"
#include "field/bots/human_like_aim_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_desctructable.h"
#include "field/combat/power_ups/power_up_controller.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/units/agent.h"
#include "player/catalogue/unit_data.h"
#include "player/catalogue/units_holder.h"
#include "tests/scenes/game_scene.h"

using namespace Ravelok::HumanLikeBots;

namespace {

class BotsInBattle : public WorldTest {
protected:
    BotsInBattle() {
        Application::Start({.mode = Gpu::Mode::None});  // or nobody feels the player's finger
        Random::Seed(3);
        game.emplace();
        game->battle->alwaysStartPlayerSide = true;
        game->menu->PlayGame();
        EXPECT_TRUE(game->PlayUntil(40, [&] { return game->IsPlayersTurn(); }));
        brain = HumanLikeAimController::Instance();
        castle = game->battle->castles[0];
        profile = HumanLikeBotController::Instance()->currentProfile;
    }
    ~BotsInBattle() override { game.reset(); }

    static constexpr int decisions = 400;
    // How often they choose which kind of target.
    std::map<std::string, int> Targets(BotTier tier, float winIndex, const HumanLikeAimController::Units& exposed) {
        profile->tier = tier;
        profile->winIndex = winIndex;
        std::map<std::string, int> counts;
        for (int i = 0; i < decisions; ++i) {
            auto target = brain->SelectTargetAdvanced(profile.get(), exposed, HumanLikeConfig::Instance(), nullptr);
            ++counts[target.targetType];
            ExpectOnCastle(target.position, target.targetType);
        }
        return counts;
    }
    void ExpectOnCastle(Vec3 target, const std::string& what) const {
        const Vec2 width = castle->GetMinMaxX(), height = castle->GetMinMaxY();
        EXPECT_TRUE(width.x - 1 <= target.x && target.x <= width.y + 1) << what << ": " << target.x;
        EXPECT_TRUE(height.x - 1 <= target.y && target.y <= height.y + 2) << what << ": " << target.y;
    }

    // The player's shot does no harm.
    void AwaitTheirTurn() {
        ASSERT_TRUE(game->PlayUntil(60, [&] { return game->IsPlayersTurn(); }));
        const Vec2 intoTheSky(-10, -120);
        game->Pull(intoTheSky);
        game->LetGo(intoTheSky);
        ASSERT_TRUE(game->PlayUntil(60, [&] { return game->battle->currentPlayerIndex == 1; }));
    }

    PlayerFolder folder;
    std::optional<GameScene> game;
    Ref<HumanLikeAimController> brain;
    Ref<CastleManager> castle;
    std::shared_ptr<HumanLikeBotProfile> profile;
};

TEST_F(BotsInBattle, ShootAtWhatTheirTierSees) {
    ASSERT_TRUE(profile);
    EXPECT_EQ(Targets(BotTier::Losing, 0, {})["RandomCastle"], decisions);
    EXPECT_EQ(Targets(BotTier::Winning, 0.8f, {})["BottomChunk"], decisions) << "what carries the rest";

    auto units = UnitsController::Instance()->playerUnits;
    ASSERT_FALSE(units.empty());
    UnitData plain;
    plain.unitKillingPriorityWeight = 5;
    for (auto& unit : units) unit->unitData = &plain;
    EXPECT_NEAR(Targets(BotTier::Losing, 0, units)["ExposedUnit"], 0.9 * decisions, 0.05 * decisions);
    plain.unitKillingPriorityWeight = 15;
    EXPECT_EQ(Targets(BotTier::Winning, 1, units)["HighValueUnit"], decisions);
}

TEST_F(BotsInBattle, KnowWhatStillStands) {
    auto bottom = HumanLikeAimController::GetBottomChunkPositions(*castle);
    ASSERT_GE(bottom.size(), 2u);
    EXPECT_GT(bottom.front().x, bottom.back().x);
    EXPECT_TRUE(HumanLikeAimController::IsBlockValid(bottom.front().XY()));
    EXPECT_FALSE(HumanLikeAimController::IsBlockValid(bottom.front().XY() + Vec2(0, 30)));
    const auto& touched = HumanLikeAimController::BlockSamplingLogs().back();
    EXPECT_EQ(std::pair(touched.hitCount, touched.isValid), std::pair(0, false));
    for (int i = 0; i < 30; ++i) HumanLikeAimController::IsBlockValid({});
    EXPECT_EQ(HumanLikeAimController::BlockSamplingLogs().size(), 20u);
    profile->tier = BotTier::Winning;
    EXPECT_NEAR(HumanLikeAimController::GetBottomChunkTarget(*castle, profile.get()).x, bottom.front().x, 0.01);
}

TEST_F(BotsInBattle, FindTargetsByPlainRulesToo) {
    for (BotTier tier : {BotTier::Losing, BotTier::Winning}) {
        profile->tier = tier;
        for (Vec3 target :
             {brain->SelectTarget(profile.get(), {}), brain->GetUnderLeveledBlockTarget(*castle, profile.get())})
            ExpectOnCastle(target, "by plain rules");
    }
}

TEST_F(BotsInBattle, LookForAWayInWhenWallsAreGone) {
    ASSERT_GT(castle->GetMinMaxX().y - castle->GetMinMaxX().x, 2);
    EXPECT_FALSE(HumanLikeAimController::GetDeepInsideCastleTarget(*castle)) << "through an intact wall";
    for (auto& piece : castle->StandingPieces()) Destroy(piece->Object());
    game->PlayFor(0.1);
    for (Vec3 block : HumanLikeAimController::GetBottomChunkPositions(*castle))
        EXPECT_FALSE(HumanLikeAimController::IsBlockValid(block.XY())) << "the floor is no wall";
    EXPECT_TRUE(HumanLikeAimController::GetDeepInsideCastleTarget(*castle));
}

// What falls upwards has a second way to any target: down, and back up again.
TEST_F(BotsInBattle, NeverFireIntoTheirOwnGround) {
    auto aim = EnemyAimController::Instance();
    const Vec3 start = UnitsController::Instance()->enemyUnits.front()->gunParent->transform.Position();
    aim->currentTarget = {castle->GetMinMaxX().x + 1, castle->GetMinMaxY().x + 1};
    for (Vec3 from : {start, start - Vec3(0, 3)})  // the second one has a hill right before it
        for (int i = 0; i < 50; ++i) {
            Vec3 way = aim->RecalculateShotIfWouldHitHill(from, aim->currentTarget, 24, -0.7f).Normalized();
            ASSERT_LT(way.x, 0);
            ASSERT_GT(way.y, -0.7f);
        }
}

TEST_F(BotsInBattle, HitWhatTheyAimAt) {
    auto aim = EnemyAimController::Instance();
    auto& units = UnitsController::Instance()->enemyUnits;
    ASSERT_FALSE(units.empty());
    game->battle->currentPlayerIndex = 1;
    Vec3 middle(castle->GetMinMaxX().x + 1, castle->GetMinMaxY().x + 1);
    aim->FireAtTargetWithSettings(middle, 0, false, 1);
    ASSERT_TRUE(game->PlayUntil(3, [] { return bool(SceneObject::Find<Projectile>()); }));
    auto projectile = SceneObject::Find<Projectile>();
    float nearest = 100;
    game->PlayUntil(15, [&] {
        if (projectile) nearest = std::min(nearest, Distance(projectile->Place().Position(), middle));
        return !projectile;
    });
    EXPECT_LT(nearest, 6);
}

// What falls upwards comes in from below, where the castle's base takes every shot.
TEST_F(BotsInBattle, ReachTheLowestRoomFromBelow) {
    auto aim = EnemyAimController::Instance();
    auto& gunner = UnitsController::Instance()->enemyUnits.front();
    gunner->unitData = UnitsHolder::Instance()->GetUnitDataById("Graviter");
    const Vec2 width = castle->GetMinMaxX();
    const float base = castle->bottomPoint->transform.Position().y;
    for (int shot = 0; shot < 20; ++shot) {
        game->battle->currentPlayerIndex = 1;
        aim->FireAtTargetWithSettings({Lerp(width.x, width.y, 0.05f * float(shot)), base + 0.5f}, 0, false, 1);
        auto wall = std::ranges::find_if(aim->trajectoryPoints, [=](Vec2 point) { return point.x <= width.y; });
        ASSERT_NE(wall, aim->trajectoryPoints.end());
        EXPECT_GT(wall->y, base + 0.5f);
    }
}

// From the first shot on, and whoever is meant to win.
TEST_F(BotsInBattle, MissNoFartherThanTheirSettingsSay) {
    auto& config = HumanLikeBotController::Instance()->botConfig;
    auto exact = std::make_shared<HumanLikeBotConfigSO>(*config);
    exact->aimConfig.winningBotBaseOffset = exact->aimConfig.losingBotBaseOffset = 0;
    config = exact;
    for (BotTier tier : {BotTier::Winning, BotTier::Losing}) {
        profile->tier = tier;
        ASSERT_NO_FATAL_FAILURE(AwaitTheirTurn());
        ASSERT_TRUE(game->PlayUntil(60, [&] { return game->battle->currentPlayerIndex == 0; }));
        ExpectOnCastle(EnemyAimController::Instance()->currentTarget, "an exact shot");
    }
}

// However far it can drive, and whatever hovers out of its reach.
TEST_F(BotsInBattle, KeepNobodyWaiting) {
    profile->tier = BotTier::Winning;
    profile->botWheelId = "TITAN";
    profile->botWheelLevel = 4;
    auto crate = SceneObject::Create("Crate");
    crate->transform.SetPosition({0, 60});
    crate->Add<PowerUpController>()->frequency = 0;
    PowerUpsController::instance->activePowerUp = crate;
    double began = 0, longest = 0;
    GlobalEvents::onTurnStart.Add(brain, [&](PlayingSide) { began = Time::Now(); });
    GlobalEvents::onEnemyFireWeapon.Add(brain, [&] { longest = std::max(longest, Time::Now() - began); });
    float driven = 0;
    for (int turn = 0; turn < 6; ++turn) {
        if (turn == 3) {
            EXPECT_GT(longest, 10) << "it has tried to hit the crate, as long as it may";
            EXPECT_LT(longest, 18);
            longest = 0;
            FasterMatchAB::Instance()->abActive = true;
        }
        const float from = game->battle->Gap();
        ASSERT_NO_FATAL_FAILURE(AwaitTheirTurn());
        ASSERT_TRUE(game->PlayUntil(60, [&] { return game->battle->currentPlayerIndex == 0; }));
        driven = std::max(driven, std::abs(game->battle->Gap() - from));
    }
    EXPECT_GT(driven, 2);
    EXPECT_LT(longest, 13) << "a weak one, who thinks longer, would lose a turn of 15 seconds";
}

}  // namespace
