#include <gmock/gmock.h>

#include "engine/object/frame.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/circle_collider.h"
#include "engine/physics/physics.h"
#include "engine/physics/polygon_collider.h"
#include "engine/physics/rigid_body.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct PhysicsComponents : testing::Test {
    void TearDown() override { Frame::Reset(); }

    template <class T>
    static Ref<T> Make(Vec2 position, Ref<SceneObject> parent = nullptr) {
        Ref<SceneObject> object = SceneObject::Create("thing", parent);
        object->transform.SetLocalPosition(position);
        return object->Add<T>();
    }
    static void Steps(int count) {
        while (count-- > 0) Frame::Run(0.02);
    }
};

TEST_F(PhysicsComponents, QueriesSeeMovesOfTheSameFrame) {
    Ref<RigidBody> castle = Make<RigidBody>({0, 0});
    castle->SetType(RigidBody::Type::Kinematic);
    Ref<BoxCollider> tower = Make<BoxCollider>({3, 0}, castle->Object());
    Ref<BoxCollider> prop = Make<BoxCollider>({0, 5});
    EXPECT_EQ(Physics::At({3, 0}), tower);

    castle->Place().SetPosition({10, 0});
    castle->Place().SetAngle(90);
    EXPECT_EQ(Physics::At({3, 0}), nullptr);
    EXPECT_EQ(Physics::At({10, 3.4f}), tower);

    castle->Place().SetLocalScale({-2, 2, 1});  // mirrored and twice as large
    EXPECT_EQ(Physics::At({10, -6.9f}), tower);
    EXPECT_THAT(Physics::AllInCircle({10, 3.4f}, 0.5f), IsEmpty());

    prop->Place().SetPosition({-4, 0});
    EXPECT_EQ(Physics::InCircle({-4, 1}, 0.6f), prop);
    prop->Object()->SetActive(false);
    EXPECT_EQ(Physics::InCircle({-4, 1}, 0.6f), nullptr);
    prop->Object()->SetActive(true);
    EXPECT_EQ(Physics::InCircle({-4, 1}, 0.6f), prop);
}

TEST_F(PhysicsComponents, ShapesFollowTheirObjects) {
    Ref<CircleCollider> circle = Make<CircleCollider>({0, 0});
    circle->SetCircle({1, 0}, 1);
    circle->Place().SetLocalScale({2, 1, 1});
    EXPECT_EQ(circle->Bounds(), Rect(0, -2, 4, 4));
    Ref<PolygonCollider> hook = Make<PolygonCollider>({20, 0});
    hook->SetOutlines({{{0, 0}, {3, 0}, {3, 3}, {2, 3}, {2, 1}, {0, 1}}});
    EXPECT_EQ(Physics::At({22.5f, 2.5f}), hook);
    EXPECT_EQ(Physics::At({21, 2}), nullptr);
    hook->Place().SetLocalScale({-1, 1, 1});
    EXPECT_EQ(Physics::At({17.5f, 2.5f}), hook);
    EXPECT_EQ(Physics::At({22.5f, 2.5f}), nullptr);
    EXPECT_LT(Distance(hook->ClosestPoint({17.5f, 9}), {17.5f, 3}), 1e-4f);
    hook->Clear();
    EXPECT_EQ(Physics::At({17.5f, 2.5f}), nullptr);
}

TEST_F(PhysicsComponents, FallingBodiesCarryTheirObjects) {
    Ref<SceneObject> parent = SceneObject::Create("map");
    parent->transform.SetPosition({5, 5});
    Ref<RigidBody> ball = Make<RigidBody>({0, 0}, parent);
    Ref<CircleCollider> shape = ball->Object()->Add<CircleCollider>();
    ball->Push({3, 0});
    Steps(50);
    Vec2 place = ball->Place().Position().XY();
    EXPECT_NEAR(place.x, 5 + 3, 1e-3f);
    EXPECT_NEAR(place.y, 5 - 9.81f * 0.0004f * 50 * 51 / 2, 1e-3f);
    EXPECT_EQ(Physics::At(place), shape);

    Frame::Run(0.01);  // half way to the next step, the picture lags half a step behind
    EXPECT_NEAR(ball->DrawnPlace().position.x, place.x - 0.03f, 1e-3f);
}

// The origin of a castle's pieces lies at its foot: they flew off with their first spin.
TEST_F(PhysicsComponents, ASpinThrowsNobody) {
    auto piece = Make<RigidBody>({0, 0});
    piece->SetGravityScale(0);
    piece->Object()->Add<CircleCollider>()->SetCircle({5, 0}, 1);
    piece->SetSpin(90);
    Steps(1);
    EXPECT_LT(piece->Velocity().Length(), 0.01f);
}

// What was left of a wall that broke while it turned flew away.
TEST_F(PhysicsComponents, NeitherDoesALoss) {
    auto piece = Make<RigidBody>({0, 0});
    piece->SetGravityScale(0);
    auto near = piece->Object()->Add<CircleCollider>(), far = piece->Object()->Add<CircleCollider>();
    near->SetCircle({5, 0}, 1);
    far->SetCircle({6, 0}, 1);
    piece->SetSpin(90);
    Steps(1);
    far->SetEnabled(false);
    Steps(1);
    EXPECT_LT(piece->Velocity().Length(), 0.01f);
}

TEST_F(PhysicsComponents, WhatRestsStaysExactlyInPlace) {
    Ref<SceneObject> castle = SceneObject::Create("castle");
    castle->transform.SetPosition({12.34567f, 0.7654f});
    castle->transform.SetAngle(7.77f);
    Ref<RigidBody> piece = Make<RigidBody>({3.3333f, 1.1111f}, castle);
    piece->Object()->Add<BoxCollider>()->SetBox({0.37f, 5.1f}, {1, 2});
    piece->SetType(RigidBody::Type::Kinematic);
    Vec3 place = piece->Place().LocalPosition();
    for (int i = 0; i < 200; ++i) {
        castle->transform.SetPosition({12 + float(i) * 0.0137f, 0.7654f});
        Steps(1);
    }
    EXPECT_EQ(piece->Place().LocalPosition(), place);
}

TEST_F(PhysicsComponents, CopiesFlyOn) {
    Ref<RigidBody> piece = Make<RigidBody>({0, 0});
    piece->Object()->Add<BoxCollider>();
    piece->SetGravityScale(0);
    piece->Push({2, 1});
    Steps(10);
    Ref<RigidBody> copy = Instantiate(piece);
    EXPECT_EQ(copy->Velocity(), Vec2(2, 1));
    copy->Object()->SetActive(false);
    copy->Object()->SetActive(true);
    EXPECT_EQ(copy->Velocity(), Vec2(2, 1));
    EXPECT_EQ(Physics::AllInCircle(copy->Place().Position().XY(), 0.1f).size(), 2u);
    Destroy(copy->Object());
    EXPECT_EQ(Physics::AllInCircle(piece->Place().Position().XY(), 0.1f).size(), 1u);
}

struct Witness : Component {
    int touches = 0;
    Vec2 velocity;
    Ref<Collider> met;
    void OnTouch(const Collider::Contact& contact) {
        ++touches;
        velocity = contact.velocity;
        met = contact.other;
        Destroy(contact.own->Object());
    }
};

TEST_F(PhysicsComponents, ContactsReachBothAndMayDestroy) {
    Ref<BoxCollider> ground = Make<BoxCollider>({0, 0});
    Ref<CircleCollider> ball = Make<CircleCollider>({0, 1.1f});
    ball->Object()->Add<RigidBody>()->SetVelocity({0, -5});  // later than its collider
    Ref<Witness> witness = Make<Witness>({50, 0});
    ball->touched.Add(witness, &Witness::OnTouch);
    Steps(20);
    EXPECT_EQ(witness->touches, 1);
    EXPECT_EQ(witness->met, ground);
    EXPECT_LT(witness->velocity.y, -5);
    EXPECT_FALSE(ball);
    EXPECT_THAT(Physics::AllInCircle({0, 0}, 3), ElementsAre(Ref<Collider>(ground)));
}

TEST_F(PhysicsComponents, CollidersOutliveTheirBody) {
    Ref<RigidBody> body = Make<RigidBody>({0, 0});
    Ref<BoxCollider> box = body->Object()->Add<BoxCollider>();
    EXPECT_EQ(Physics::At({0, 0}), box);
    Destroy(Ref<Component>(body));
    EXPECT_EQ(Physics::At({0, 0}), box);
    Steps(10);
    EXPECT_EQ(Physics::At({0, 0}), box);
}

}  // namespace
