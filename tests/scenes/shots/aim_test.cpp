// The dots that the player aims by, and whether the shot really flies there.
#include <gmock/gmock.h>

#include "field/combat/projectile.h"
#include "field/combat/projectile_controller.h"
#include "scenes/kit/ui.h"
#include "tests/scenes/player.h"

namespace {

MATCHER_P3(IsAt, x, y, tolerance, "") { return Distance(arg, Vec2(x, y)) <= tolerance; }

class Aim : public PlayerTest {
protected:
    Aim() : PlayerTest({2160, 1080}) {
        data->projectileName = "Test";
        data->minMaxForce = {4, 20};
        data->gravityScale = data->mass = 1;
        data->minMaxAngleRandomness = {-5, 5};
        data->checkerDistance = 0.2f;
        data->gObject = SceneObject::CreateTemplate("Shot");
        data->gObject->Add<RigidBody>();
        data->gObject->Add<Projectile>()->ignoreOutOfBounds = true;

        controller = SceneObject::Create("Aim")->Add<ProjectileController>();
        for (int i = 0; i < 12; ++i) {
            controller->points.push_back(SceneObject::Create("Dot"));
            SceneObject::Create("Picture", controller->points.back())->Add<SpriteRenderer>();
        }
        controller->powerText = Ui::Screen("Screen").Text("");
        controller->Init();
        controller->projectileData = data;
        controller->canFire = true;
        controller->firingPosition = {3, 2};
    }

    // Puts the finger down, once, and moves it on.
    void Pull(Vec2 by) {
        const Vec2 from{1000, 500};
        if (!controller->isTouching) Input::TellTouch(0, Touch::Phase::Began, from);
        Frames(1);
        Input::TellTouch(0, Touch::Phase::Moved, from + by);
        Frames(2);
    }
    Ref<Projectile> Launch() {
        auto shot = Instantiate(data->gObject, controller->worldStartPos)->Get<Projectile>();
        shot->Init(controller->shootDir, controller->shootForce, data, 0, PlayingSide::Player);
        return shot;
    }
    Vec2 Dot(size_t i) const { return controller->points[i]->transform.Position().XY(); }

    std::shared_ptr<ProjectileData> data = std::make_shared<ProjectileData>();
    Ref<ProjectileController> controller;
};

TEST_F(Aim, FollowsThePull) {
    const float half = std::sqrt(0.5f);
    struct {
        Vec2 pull, direction;
        float force;
        const char* power;
    } cases[] = {
        {{-175, 0}, {1, 0}, 12, "60%"},              // as with a slingshot
        {{-900, 0}, {1, 0}, 20, "100%"},             // there is no more than all
        {{200, 200}, {half, half}, 18.902f, "94%"},  // to the right it points where the finger goes
        {{-200, 200}, {half, -half}, 18.902f, "94%"},
        {{0, -300}, {0, 1}, 20, "100%"},
    };
    for (const auto& [pull, direction, force, power] : cases) {
        Pull(pull);
        EXPECT_THAT(controller->shootDir, IsAt(direction.x, direction.y, 1e-5f)) << pull.x << ", " << pull.y;
        EXPECT_NEAR(controller->shootForce, force, 0.01f);
        EXPECT_EQ(controller->powerText->Text(), power);
        EXPECT_TRUE(controller->enoughForceToFire);
    }
}

TEST_F(Aim, NeedsMoreThanATouch) {
    Pull({-50, 0});
    EXPECT_FALSE(controller->enoughForceToFire);
    EXPECT_FALSE(controller->points[0]->IsActive());
    Pull({-51, 0});
    EXPECT_TRUE(controller->enoughForceToFire);
    EXPECT_TRUE(controller->points[0]->IsActive());
}

TEST_F(Aim, ShowsTheWayOfTheShot) {
    Pull({-300, -300});
    EXPECT_THAT(Dot(10) - controller->worldStartPos, IsAt(7.071f, 5.845f, 0.001f));

    auto shot = Launch();
    for (int step = 1; step <= 25; ++step) {
        Frames(1, 0.02);
        const Vec2 expected = controller->PredictPosition({3, 2}, Vec2(1, 1) * (20 * std::sqrt(0.5f)), {0, -9.81f}, 0,
                                                          float(step) * 0.02f);
        EXPECT_THAT(shot->Place().Position().XY(), IsAt(expected.x, expected.y, 0.002f)) << step;
    }
    EXPECT_THAT(shot->Place().Position().XY(), IsAt(Dot(10).x, Dot(10).y, 0.002f));
}

TEST_F(Aim, KnowsHowTheAirSlowsAShot) {
    data->drag = 0.5f;
    controller->shootDir = Vec2(1, 1).Normalized();
    controller->shootForce = std::sqrt(200.f);
    const Vec2 expected = controller->PredictPosition({}, {10, 10}, {0, -9.81f}, 0.5f, 0.5f);
    EXPECT_THAT(expected, IsAt(4.4046f, 3.2365f, 0.0002f));
    auto shot = Launch();
    Frames(25, 0.02);
    EXPECT_THAT(shot->Place().Position().XY(), IsAt(expected.x, expected.y, 0.001f));
}

}  // namespace
