// Castles on everything that they can drive on.
#include "scenes/castle/locomotion.h"

#include <set>

#include "engine/base/class_state.h"
#include "engine/draw/camera.h"
#include "engine/physics/physics.h"
#include "field/castle/drive/castle_spider_wheel.h"
#include "field/castle/drive/castle_wheel_tank.h"
#include "tests/field/castle/driving.h"
#include "tests/scenes/castle/castle_yard.h"
#include "tests/scenes/player.h"

namespace {

class Locomotions : public PlayerTest {
protected:
    Locomotions() {
        MakeLocomotions();
        camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        camera->background = Color::Hex(0x9ADCFF);
    }
    ~Locomotions() override { RestartProcess(); }

    static std::shared_ptr<const WheelData> Of(WheelType type) {
        for (const auto& wheel : WheelData::All())
            if (wheel->wheelType == type) return wheel;
        return nullptr;
    }

    void KeepBothHalves(const std::string& name) {
        for (float side : {-1.f, 1.f}) {
            camera->Place().SetPosition({17 * side, 2});
            KeepShot(name + (side < 0 ? "_left" : "_right"));
        }
    }

    Ref<Camera> camera;
};

TEST_F(Locomotions, CarryCastlesOverTheHills) {
    auto land = AddLand([](float x) { return -4 + 1.3f * std::sin(x * 0.3f); });
    land->profile = {{{-0.09f, 0.05f, Color::Hex(0x2B2140)},
                      {0.05f, 0.45f, Color::Hex(0x8BDB5A)},
                      {0.45f, 1.1f, Color::Hex(0x6CC244)}},
                     Color::Hex(0x9A6236)};
    land->Refresh();
    camera->size = 9;
    CastleYard yard;
    std::vector<Ref<CastleMovement>> castles;
    for (const auto& wheel : WheelData::All()) {
        int index = int(castles.size());
        const int blocks[] = {4, 9, 12, 4, 6};
        auto side = index % 2 ? PlayingSide::Enemy : PlayingSide::Player;
        auto castle = yard.Build({-31 + 6.9f * float(index), 1}, yard.Grown(blocks[index % 5], index % 5 + 1), side);
        castles.push_back(castle->GetInParents<CastleMovement>());
        castles.back()->SetActiveWheel(wheel, 0);
        castles.back()->Init();
    }
    Play(2.5);
    KeepBothHalves("locomotion_standing");
    auto x = [&](size_t castle) { return castles[castle]->Place().Position().x; };
    std::vector<float> before;
    for (size_t i = 0; i < castles.size(); ++i) {
        before.push_back(x(i));
        castles[i]->moveDirection = 1;
    }
    Play(0.7);
    KeepBothHalves("locomotion_driving");
    for (size_t i = 0; i < castles.size(); ++i) {
        EXPECT_GT(x(i), before[i] + 0.5f) << i;
        castles[i]->moveDirection = 0;
        castles[i]->DamageWheel(1);
    }
    Play(1.5);
    KeepBothHalves("locomotion_damaged");
}

TEST_F(Locomotions, WalkWithHalfTheirLegsAtATime) {
    AddLand([](float x) { return std::sin(x * 0.3f); });
    DrivingCastle castle(PlayingSide::Enemy, {-20, 0}, 4);
    castle.movement->SetActiveWheel(Of(WheelType::spider), 0);
    castle.movement->Init();
    Play(1);
    auto legs = castle.castle->Object()->GetAllInChildren<CastleSpiderWheel>();
    ASSERT_EQ(legs.size(), 4u);
    castle.movement->moveDirection = 1;
    std::set<size_t> walked;
    for (int frame = 0; frame < 300; ++frame) {
        Play(0);
        size_t even = 0, odd = 0;
        for (size_t i = 0; i < legs.size(); ++i) {
            Vec3 foot = legs[i]->targetMove->transform.Position();
            EXPECT_LT(Distance(foot, legs[i]->Place().Position()), 4.5f);
            if (Distance(foot, legs[i]->targetPos) < 0.01f) continue;
            walked.insert(i);
            ++(i % 2 ? odd : even);
        }
        EXPECT_TRUE(even == 0 || odd == 0) << "a group stands while the other steps";
    }
    EXPECT_EQ(walked.size(), 4u);
    auto foot = legs[0]->targetMove;
    castle.movement->SetActiveWheel(Of(WheelType::hover), 0);
    EXPECT_FALSE(foot) << "the feet went with the legs";
}

TEST_F(Locomotions, LayTheirTrackAlongTheGround) {
    AddLand([](float x) { return std::sin(x * 0.3f); });
    for (int columns : {1, 2, 5}) {
        DrivingCastle castle(PlayingSide::Enemy, {-10, 0}, columns);
        castle.movement->SetActiveWheel(Of(WheelType::track), 0);
        castle.movement->Init();
        Play(0.5);
        auto track = SceneObject::Find<CastleWheelTank>();
        EXPECT_EQ(bool(track), columns > 1);
        if (!track) continue;
        float lowest = 0;
        for (Vec2 point : track->trackLine->points) {
            auto ground = Physics::Ray({point.x, 20}, {0, -1});
            lowest = std::min(lowest, point.y - track->trackLine->width / 2 - ground->point.y);
        }
        EXPECT_NEAR(lowest, 0, 0.12) << columns;
        Destroy(Ref<SceneObject>(track->Object()));
        Destroy(Ref<SceneObject>(castle.movement->Object()));
    }
}

}  // namespace
