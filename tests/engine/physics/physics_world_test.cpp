#include "engine/physics/physics_world.h"

#include <gmock/gmock.h>

#include "engine/physics/physics_body.h"
#include "engine/physics/physics_collider.h"

using testing::ElementsAre;
using testing::IsEmpty;
using Type = PhysicsBody::Type;

namespace {

struct Thing {
    int layer;
    PhysicsBody body;
    PhysicsCollider collider;
    Thing(PhysicsWorld& world, Type type, Vec2 position, Convex shape, int layer = 0, bool isTrigger = false)
        : layer(layer), body(world, type, position), collider(body, world.NewId(), this->layer) {
        collider.SetTrigger(isTrigger);
        collider.SetPart(0, {shape});
    }
};

const Convex unitBox = Convex::Box({0, 0}, {1, 1});
const Convex unitDisc = Convex::Circle({0, 0}, 0.5f);

struct PhysicsWorldTest : testing::Test {
    PhysicsWorld world;
    std::vector<PhysicsCollider*> found;

    void Steps(int count) {
        while (count-- > 0) world.Step();
    }
};

TEST_F(PhysicsWorldTest, ThrownBodiesFollowTheAimingRule) {
    struct {
        float scale, drag;
    } cases[] = {{1, 0}, {0, 0}, {1.7f, 0.4f}, {-0.5f, 2}};
    for (auto [scale, drag] : cases) {
        Thing shot(world, Type::Dynamic, {-20, 3}, Convex::Circle({0, 0}, 0.2f), 0, true);
        shot.body.SetGravityScale(scale);
        shot.body.SetDrag(drag, 0);
        shot.body.Push({17, 12});

        float h = PhysicsWorld::StepLength;
        Vec2 p{-20, 3}, v{17, 12};
        for (int i = 0; i < 50; ++i) {
            world.Step();
            v = (v + world.gravity * (scale * h)) / (1 + h * drag);
            p += v * h;
        }
        EXPECT_LT(Distance(shot.body.Position(), p), 1e-3f);
        EXPECT_LT(Distance(shot.body.Velocity(), v), 1e-3f);
    }
}

TEST_F(PhysicsWorldTest, BodiesSwitchBetweenStandingAndFalling) {
    Thing piece(world, Type::Kinematic, {0, 10}, unitBox);
    Steps(20);
    EXPECT_EQ(piece.body.Position(), Vec2(0, 10));
    piece.body.SetType(Type::Dynamic);
    Steps(20);
    float fallen = piece.body.Position().y;
    EXPECT_LT(fallen, 9.5f);
    piece.body.SetType(Type::Kinematic);
    piece.body.SetVelocity({});
    Steps(20);
    EXPECT_EQ(piece.body.Position().y, fallen);
}

TEST_F(PhysicsWorldTest, QueriesFindWhatLiesThereNow) {
    Thing castle(world, Type::Kinematic, {0, 0}, Convex::Box({0, 0}, {4, 4}), Layers::PlayerCastle);
    Thing portal(world, Type::Static, {1, 0}, unitDisc, Layers::Portal, true);
    Thing hidden(world, Type::Static, {1, 0}, unitBox, Layers::IgnoreRaycast);
    Convex point = Convex::Circle({1, 0}, 0);

    world.AllIn(point, Layers::Usual, found);
    EXPECT_THAT(found, ElementsAre(&castle.collider, &portal.collider));
    world.AllIn(point, Layers::All, found);
    EXPECT_EQ(found.size(), 3u);
    EXPECT_EQ(world.FirstIn(point, Layers::Mask({Layers::Portal, Layers::IgnoreRaycast})), &portal.collider);

    castle.body.MoveTo({50, 0}, 45);
    EXPECT_EQ(world.FirstIn(point), &portal.collider);
    EXPECT_EQ(world.FirstIn(Convex::Circle({52.7f, 0}, 0)), &castle.collider);  // its corner points there

    castle.collider.SetEnabled(false);
    EXPECT_EQ(world.FirstIn(Convex::Circle({50, 0}, 1)), nullptr);
    castle.collider.SetEnabled(true);
    EXPECT_EQ(world.FirstIn(Convex::Circle({50, 0}, 1)), &castle.collider);
}

TEST_F(PhysicsWorldTest, TheOldestColliderIsTheFirst) {
    std::vector<std::unique_ptr<Thing>> things;
    for (int i = 0; i < 30; ++i)
        things.push_back(std::make_unique<Thing>(world, Type::Static, Vec2(float(i * 7 % 30) * 0.1f, 0), unitBox));
    for (int i = 29; i >= 0; --i) {  // new places in the search tree must not matter
        things[size_t(i)]->body.MoveTo({100, 0}, 0);
        things[size_t(i)]->body.MoveTo({float(i * 11 % 30) * 0.01f, 0}, 0);
    }
    EXPECT_EQ(world.FirstIn(Convex::Circle({0.2f, 0}, 0.1f)), &things[0]->collider);
    world.AllIn(Convex::Circle({0.2f, 0}, 0.1f), Layers::Usual, found);
    ASSERT_EQ(found.size(), things.size());
    for (size_t i = 0; i < found.size(); ++i) EXPECT_EQ(found[i], &things[i]->collider);
}

TEST_F(PhysicsWorldTest, RaysMeetEverythingOnTheirWayNearestFirst) {
    Thing far(world, Type::Static, {8, 0}, unitBox), near(world, Type::Kinematic, {4, 0}, unitDisc, 0, true);
    Thing around(world, Type::Static, {0, 0}, unitBox);
    auto hits = world.AllOn({0, 0}, {2, 0}, 100);
    ASSERT_EQ(hits.size(), 3u);
    EXPECT_EQ(hits[0].collider, &around.collider);
    EXPECT_EQ(hits[0].distance, 0);
    EXPECT_EQ(hits[1].collider, &near.collider);
    EXPECT_NEAR(hits[1].distance, 3.5f, 1e-4f);
    EXPECT_EQ(hits[2].collider, &far.collider);
    EXPECT_LT(Distance(hits[2].point, {7.5f, 0}), 1e-4f);
    EXPECT_LT(Distance(hits[2].normal, {-1, 0}), 1e-4f);
    EXPECT_THAT(world.AllOn({0, 5}, {1, 0}, 100), IsEmpty());
    EXPECT_EQ(world.FirstOn({0, 2}, {1, 0}, 100, Layers::Usual, 1.6f)->collider, &around.collider);
    EXPECT_EQ(world.FirstOn({1000, 0}, {-1, 0}, std::numeric_limits<float>::infinity())->collider, &far.collider);
}

TEST_F(PhysicsWorldTest, ContactsTellWhereAndHowFast) {
    Thing ground(world, Type::Static, {0, 0}, Convex::Box({0, -0.5f}, {20, 1}));
    Thing gate(world, Type::Static, {0, 3}, Convex::Box({0, 0}, {2, 0.2f}), 0, true);
    Thing ball(world, Type::Dynamic, {0.5f, 5}, unitDisc);
    std::vector<PhysicsWorld::Contact> contacts;
    for (int i = 0; i < 100; ++i) {
        world.Step();
        for (auto& contact : world.TakeContacts()) contacts.push_back(contact);
    }
    ASSERT_EQ(contacts.size(), 2u);  // one for each, although the ball stays on the ground
    EXPECT_TRUE(contacts[0].isTrigger);
    EXPECT_TRUE(contacts[0].a == &gate.collider || contacts[0].b == &gate.collider);
    EXPECT_FALSE(contacts[1].isTrigger);
    float sign = contacts[1].a == &ball.collider ? 1.f : -1.f;
    EXPECT_NEAR(contacts[1].velocity.y * sign, -std::sqrt(2 * 9.81f * 4.5f), 0.3f);
    EXPECT_LT(Distance(contacts[1].point, {0.5f, 0}), 0.2f);
    EXPECT_NEAR(ball.body.Position().y, 0.5f, 0.03f);
}

TEST_F(PhysicsWorldTest, IgnoredPairsAndLayersPassUntilRestored) {
    auto fallsThrough = [&](auto prepare, auto restore) {
        Thing ground(world, Type::Static, {0, 0}, Convex::Box({0, -1}, {20, 2}), Layers::Ground);
        Thing ball(world, Type::Dynamic, {0, 1}, unitDisc, Layers::Debris);
        prepare(ground, ball);
        Steps(60);
        bool hasFallen = ball.body.Position().y < -2;
        restore(ground, ball);
        ball.body.MoveTo({0, 1}, 0);
        ball.body.SetVelocity({});
        Steps(60);
        EXPECT_GT(ball.body.Position().y, 0);
        return hasFallen;
    };
    EXPECT_FALSE(fallsThrough([](auto&, auto&) {}, [](auto&, auto&) {}));
    EXPECT_TRUE(fallsThrough([&](auto& a, auto& b) { world.IgnorePair(a.collider.Id(), b.collider.Id(), true); },
                             [&](auto& a, auto& b) { world.IgnorePair(b.collider.Id(), a.collider.Id(), false); }));
    EXPECT_TRUE(fallsThrough([&](auto&, auto&) { world.SetLayersCollide(Layers::Debris, Layers::Ground, false); },
                             [&](auto&, auto&) { world.SetLayersCollide(Layers::Ground, Layers::Debris, true); }));
    world.SetLayersCollide(Layers::Ground, Layers::IgnoreRaycast, false);
    EXPECT_TRUE(fallsThrough([&](auto&, auto& ball) { ball.layer = Layers::IgnoreRaycast; },
                             [&](auto&, auto& ball) { ball.layer = Layers::Debris; }));
}

TEST_F(PhysicsWorldTest, ContinuousBodiesDontPassThroughThinWalls) {
    Thing wall(world, Type::Kinematic, {5, 0}, Convex::Box({0, 0}, {0.05f, 10}));
    Thing shot(world, Type::Dynamic, {0, 0}, Convex::Circle({0, 0}, 0.05f));
    shot.body.SetContinuous(true);
    shot.body.SetGravityScale(0);
    shot.body.SetVelocity({70, 0});
    Steps(20);
    EXPECT_LT(shot.body.Position().x, 5);
}

TEST_F(PhysicsWorldTest, ReplacesSinglePartsAndSkipsCrumbs) {
    Thing castle(world, Type::Kinematic, {0, 0}, unitBox);
    castle.collider.SetPart(3, {Convex::Box({5, 0}, {1, 1}), {{{9, 0}, {9.001f, 0}, {9, 0.001f}}}});
    castle.collider.SetPart(0, {});
    EXPECT_EQ(world.FirstIn(Convex::Circle({0, 0}, 0.1f)), nullptr);
    EXPECT_EQ(world.FirstIn(Convex::Circle({5, 0}, 0.1f)), &castle.collider);
    EXPECT_LT(Distance(castle.collider.ClosestPoint({5, 3}), {5, 0.5f}), 1e-4f);
}

}  // namespace
