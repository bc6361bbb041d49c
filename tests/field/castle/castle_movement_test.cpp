#include "field/castle/drive/castle_movement.h"

#include "engine/math/direction.h"
#include "engine/math/random.h"
#include "engine/physics/box_collider.h"
#include "field/battlefield/cratered_ground.h"
#include "field/castle/drive/castle_move_controls.h"
#include "tests/engine/object/world.h"
#include "tests/field/castle/driving.h"

namespace {

class Driving : public WorldTest {
protected:
    static std::shared_ptr<WheelData> Wheels() {
        auto wheels = std::make_shared<WheelData>();
        wheels->speedFactor = 1.2f;
        wheels->speedFactorIncrease = 0.1f;
        wheels->powerFactor = 0.5f;
        wheels->powerFactorIncrease = 0.05f;
        wheels->fuelFactor = 0.8f;
        wheels->fuelFactorIncrease = 0.1f;
        return wheels;
    }

    static DrivingCastle Castle(Vec2 place, int level = 2, PlayingSide side = PlayingSide::Enemy) {
        DrivingCastle castle(side, place);
        castle.movement->SetActiveWheel(Wheels(), level);
        castle.movement->Init();
        Frames(30);
        return castle;
    }
};

TEST_F(Driving, LosesSpeedOnASlope) {
    struct Case {
        float slope, speed;
    };
    // At 35 degrees the wheels have their power, on steeper slopes never less than at level 1.
    for (auto [slope, speed] :
         {Case{0, 2.8f}, Case{17.5f, 2.24f}, Case{-17.5f, 2.24f}, Case{35, 1.68f}, Case{44, 1.4f}}) {
        auto land = AddLand([&](float x) { return x * std::tan(ToRadians(slope)); });
        auto castle = Castle({0, 0});
        EXPECT_NEAR(castle.movement->castleAngle, std::abs(slope), 0.2);
        castle.movement->moveDirection = 1;
        Frames(2);
        Vec3 start = castle.movement->Place().Position();
        Frames(64);
        EXPECT_NEAR(Distance(castle.movement->Place().Position(), start), speed, 0.03) << slope;
        Destroy(Ref<SceneObject>(land->Object()));
        Destroy(Ref<SceneObject>(castle.movement->Object()));
        Frames(1);
    }
}

TEST_F(Driving, KeepsTheCastleOnTheGround) {
    AddLand([](float x) { return 1.5f * std::sin(x * 0.3f); });
    auto castle = Castle({-10, 6});  // it comes down from the air
    castle.movement->moveDirection = 1;
    for (int i = 0; i < 300; ++i) {
        Frames(1);
        for (const auto& contact : {castle.movement->leftPoint, castle.movement->rightPoint}) {
            auto ground = Physics::Ray(contact->transform.Position().XY(), {0, -1});
            ASSERT_TRUE(ground);
            ASSERT_NEAR(ground->distance, 1.9f, 0.35f) << "at " << castle.X();
        }
    }
    EXPECT_GT(castle.X(), -5);
}

// A shot has taken the ground from under one side.
TEST_F(Driving, KeepsTheWheelsOnTheCastleAtACliff) {
    for (float edge = -1.5f; edge < 1.6f; edge += 0.25f) {
        auto land = AddLand([&](float x) { return x > edge ? 0 : std::max(-30.f, (x - edge) * 15); });
        auto castle = Castle({0, 0});
        auto ground = castle.movement->Get<MovementHandler>();
        for (const auto& [contact, wheel] : {std::pair{ground->wheelLeft, ground->leftWheelGraphicsHolder},
                                             std::pair{ground->wheelRight, ground->rightWheelGraphicsHolder}}) {
            EXPECT_LT(Distance(wheel->transform.Position(), contact->transform.Position()), 1.2f) << edge;
            EXPECT_LT(std::abs(AngleOf(contact->transform.Up().XY()) - 90), 65) << edge;
        }
        Destroy(Ref<SceneObject>(land->Object()));
        Destroy(Ref<SceneObject>(castle.movement->Object()));
        Frames(1);
    }
}

TEST_F(Driving, StopsAtWallsAndObstacles) {
    AddLand([](float x) { return x > 8 ? (x - 8) * 2 : 0; });  // 63 degrees
    auto rock = SceneObject::Create("Rock");
    rock->layer = Layers::Ground;
    rock->tag = "Obstacle";
    rock->Add<BoxCollider>();
    rock->transform.SetPosition({-8, 0.5f});

    auto castle = Castle({0, 0});
    EXPECT_TRUE(castle.movement->canMoveLeft && castle.movement->canMoveRight);
    auto drive = [&](float direction, bool CastleMovement::*canMove) {
        for (int i = 0; i < 640 && (*castle.movement).*canMove; ++i) {
            castle.movement->moveDirection = direction;
            Frames(1);
        }
        castle.movement->moveDirection = 0;
    };
    drive(-1, &CastleMovement::canMoveLeft);
    EXPECT_LT(castle.X(), -4);
    EXPECT_GT(castle.X(), -7.5f);
    EXPECT_TRUE(castle.movement->canMoveRight);
    drive(1, &CastleMovement::canMoveRight);
    EXPECT_GT(castle.X(), 4);
    EXPECT_LT(castle.X(), 9);
}

// Wherever shots have fallen around a castle, it stands still, and gets away to one side.
TEST_F(Driving, LeadsOutOfCraters) {
    for (uint64_t luck = 0; luck < 20; ++luck) {
        SCOPED_TRACE(testing::Message() << "luck " << luck);
        RandomSource chance{luck};
        auto land = AddLand([](float x) { return 1.5f * std::sin(x * 0.1f); });
        auto ground = land->Object()->Add<CrateredGround>();
        ground->spriteShape = land;
        ground->bottomSpriteShape = SceneObject::Create("Earth", land->Object())->Add<SplineShape>();
        const int columns = chance.Range(2, 7);
        DrivingCastle castle(PlayingSide::Enemy, {0, 0}, columns);
        auto wheels = Wheels();
        wheels->wheelType = chance.Range(0, 2) ? WheelType::wheel : WheelType::hover;
        castle.movement->SetActiveWheel(wheels, 2);
        castle.movement->Init();
        Frames(30);
        for (int shots = chance.Range(2, 12); shots > 0; --shots) {
            ground->ProjectileHit(castle.X() + chance.Range(-1.f, 1.f) * (float(columns) / 2 + 3), 3);
            Frames(20);
        }
        Frames(60);
        const float lean = castle.movement->Place().Angle();
        for (int i = 0; i < 5; ++i, Frames(1)) EXPECT_NEAR(castle.movement->Place().Angle(), lean, 0.5f);

        const float from = castle.X();
        float direction = 1;
        int turns = 0;
        for (int i = 0; i < 30 * 64; ++i) {
            if (!(direction > 0 ? castle.movement->canMoveRight : castle.movement->canMoveLeft)) {
                direction = -direction;
                ++turns;
            }
            castle.movement->moveDirection = direction;
            Frames(1);
            ASSERT_LT(castle.movement->castleAngle, 45.1f) << "it lies on its side";
        }
        EXPECT_LE(turns, 1) << "it goes to and fro";
        EXPECT_GT(std::abs(castle.X() - from), 8) << "it stays in the pit";
        Destroy(Ref<SceneObject>(castle.movement->Object()));
        Destroy(Ref<SceneObject>(land->Object()));
        Frames(1);
    }
}

// What shots leave of a hill can be steeper than a castle can lean.
TEST_F(Driving, StandsStillOnASpike) {
    AddLand([](float x) { return std::max(0.f, 6 - 6 * std::abs(x)); });
    for (float place = -3; place <= 3; place += 0.5f) {
        auto castle = Castle({place, 0});
        Frames(60);
        const Vec3 rest = castle.movement->Place().Position();
        Frames(1);
        EXPECT_LT(Distance(castle.movement->Place().Position(), rest), 0.01f) << place;
        Destroy(Ref<SceneObject>(castle.movement->Object()));
    }
}

TEST_F(Driving, IsSlowedOnce) {
    AddLand([](float) { return 0; });
    auto castle = Castle({0, 0});
    castle.movement->StartSlowDown(0.25f);
    castle.movement->StartSlowDown(0.25f);
    EXPECT_FLOAT_EQ(castle.movement->moveSpeed, 0.5f);
    castle.movement->StopSlowDown();
    EXPECT_FLOAT_EQ(castle.movement->moveSpeed, 2);
}

TEST_F(Driving, TurnsAboutTheItemSlotsWithoutMovingTheCastle) {
    AddLand([](float) { return 0; });
    auto castle = Castle({3, 0});
    for (float x : {-1.f, 1.f})
        castle.castle->itemSlots.push_back(DrivingCastle::Point(castle.castle->Object(), {x, 4}));
    Vec3 before = castle.castle->Place().Position();
    castle.movement->ChangePivot();
    castle.movement->Init();
    Frames(10);
    EXPECT_LT(Distance(castle.castle->Place().Position(), before), 0.05f);
    EXPECT_LT(Distance(castle.sway->Place().Position(), before + Vec3{0, 4}), 0.05f);
}

class MoveControls : public Driving {
protected:
    MoveControls() : castle(Castle({0, 0}, 2, PlayingSide::Player)) {
        controls = SceneObject::Create("Controls")->Add<CastleMoveControls>();
        controls->Init();
        controls->castleMovement = castle.movement;
        castle.movement->SetActiveWheel(Wheels(), 2);
    }

    Ref<SplineShape> land = AddLand([](float) { return 0; });
    DrivingCastle castle;
    Ref<CastleMoveControls> controls;
};

TEST_F(MoveControls, RollOffAndOutInHalfASecond) {
    std::vector<std::string> told;
    CastleMoveControls::OnCastleMoveStartedVisual.Add(
        controls, std::function<void(PlayingSide, float)>([&](PlayingSide, float) { told.push_back("start"); }));
    CastleMoveControls::OnCastleMoveStoppedVisual.Add(
        controls, std::function<void(PlayingSide)>([&](PlayingSide) { told.push_back("stop"); }));

    controls->MoveRight();
    Frames(16);
    EXPECT_NEAR(castle.movement->moveDirection, 0.5f, 0.04f);
    Frames(112);
    EXPECT_EQ(castle.movement->moveDirection, 1);
    EXPECT_NEAR(controls->fuelSpendFactor, 0.95f, 1e-4);
    EXPECT_NEAR(controls->fuelAmount, 1 - 2 * 0.2f * 0.95f, 0.01f);

    float fuel = controls->fuelAmount, x = castle.X();
    controls->StopMoving();
    Frames(64);
    EXPECT_EQ(controls->fuelAmount, fuel);
    EXPECT_GT(castle.X(), x + 0.4f) << "it rolls on";
    EXPECT_EQ(castle.movement->moveDirection, 0);
    EXPECT_EQ(told, (std::vector<std::string>{"start", "stop", "start", "stop"}));
    EXPECT_EQ(controls->PlayerMoveCount(), 1);
}

TEST_F(MoveControls, EndWithTheTank) {
    controls->movementsScreen = SceneObject::Create("Screen");
    controls->outOfFuelScreen = SceneObject::Create("Notice");
    controls->outOfFuelScreen->SetActive(false);
    controls->TriggerCanMove(true);
    controls->MoveLeft();
    Frames(int(5.1f * 64));
    EXPECT_GT(controls->fuelAmount, 0);
    Frames(64);
    EXPECT_EQ(controls->fuelAmount, 0);
    EXPECT_EQ(castle.movement->moveDirection, 0);
    EXPECT_TRUE(controls->outOfFuelScreen->IsActive());
    EXPECT_FALSE(controls->movementsScreen->IsActive());
    controls->MoveLeft();
    Frames(10);
    EXPECT_EQ(castle.movement->moveDirection, 0);
    controls->Refuel();
    controls->TriggerCanMove(true);
    EXPECT_TRUE(controls->movementsScreen->IsActive());
}

}  // namespace
