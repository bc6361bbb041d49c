/*
 * Cuts, heals and shatters a wall and checks what follows at once: solid counts, the collider, the
 * split-off copies and the events. The fixture builds the wall under a parent, so pieces can be
 * counted as its children, and Witness logs events in the order they arrive. Coordinates given to
 * Press and Physics are in the world, counts are in mask pixels. No test runs a frame, so nothing
 * here may wait for one.
 */
#include "engine/destructible/destructible_sprite.h"

#include <gmock/gmock.h>

#include "engine/object/frame.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "tests/engine/destructible/test_castle.h"

using testing::ElementsAre;

namespace {

// Solid all over, so a cut removes exactly the size given to Press: one unit square is 100 pixels
// of the wall.
const auto block = std::make_shared<Image>(8, 8, Color32{255, 255, 255});

// Writes down what its sprite tells, and may answer with more cuts.
struct Witness : Component {
    std::vector<std::string> log;
    // Called once, in the next change that is told.
    std::function<void()> answer;
    int health = 100;

    void Watch(DestructibleSprite& sprite) {
        sprite.changed.Add(this, std::function<void(PixelRect)>([this, &sprite](PixelRect) {
                               log.push_back("changed " + std::to_string(sprite.SolidCount()));
                               // The answer is emptied before it is called, so changes that it
                               // causes don't call it again. Had they been told inside the call,
                               // their lines would stand before "told".
                               if (auto call = std::exchange(answer, nullptr)) call();
                               log.push_back("told");
                           }));
        sprite.split.Add(this, std::function<void(const DestructibleSprite::Pieces&)>([this](auto& pieces) {
                             for (auto& piece : pieces) log.push_back("piece " + std::to_string(piece->SolidCount()));
                         }));
    }
};

// A wall of 100 x 40 pixels, in a world of 10 pixels for each unit.
struct DestructibleSpriteTest : testing::Test {
    Ref<SceneObject> castle = SceneObject::Create("castle");
    Ref<SceneObject> object = SceneObject::Create("wall", castle);
    Ref<RigidBody> body = object->Add<RigidBody>();
    Ref<DestructibleSprite> wall = object->Add<DestructibleSprite>();
    Ref<Witness> witness = object->Add<Witness>();

    void SetUp() override {
        body->SetType(RigidBody::Type::Kinematic);
        // The mask keeps the picture's full size here, so the whole wall counts 100 * 40 = 4000.
        // The frame starts at zero, which puts the object's origin in the lower left corner.
        wall->SetPicture(std::make_shared<Image>(100, 40, Color32{200, 200, 200}), {0, 0, 10, 4}, 0);
    }
    void TearDown() override { Frame::Reset(); }

    // Ten units are more than the wall's height, so the column goes right through. It is 10 pixels
    // wide: in an unmoved wall, x = 3 removes columns 25 to 34.
    void CutColumn(float x) { wall->Press(block, {x, 2}, {1, 10}); }
};

TEST_F(DestructibleSpriteTest, ACutCountsAtOnceAndOpensTheCollider) {
    EXPECT_TRUE(Physics::At({5, 2}));
    wall->Press(block, {5, 2}, {2, 2});
    EXPECT_EQ(wall->SolidCount(), 4000 - 400);
    EXPECT_FALSE(Physics::At({5, 2}));
    EXPECT_TRUE(Physics::At({5, 3.5f}));
    // The heal is larger than the hole and sticks out over the wall, yet the count returns to the
    // whole and not beyond it.
    wall->Press(block, {5, 2}, {9, 9}, 30, Stamp::Mode::Heal);
    EXPECT_EQ(wall->SolidCount(), wall->WholeSolidCount());
    EXPECT_TRUE(Physics::At({5, 2}));
}

TEST_F(DestructibleSpriteTest, TheColliderCanChangeItsCells) {
    EXPECT_TRUE(Physics::At({5, 2}));
    // Zero takes the collider away, and the 32 after it must bring it back.
    for (int size : {16, 50, 0, 32}) {
        wall->SetColliderCellSize(size);
        EXPECT_EQ(bool(Physics::At({5, 2})), size > 0);
        wall->Press(block, {5, 2}, {1, 1});
        EXPECT_FALSE(Physics::At({5, 2}));
        // Heals the hole so that the next size starts from a whole wall.
        wall->Press(block, {5, 2}, {1, 1}, 0, Stamp::Mode::Heal);
    }
}

TEST_F(DestructibleSpriteTest, CutsLandWhereTheObjectIsTurnedAndMirrored) {
    castle->transform.SetPosition({30, 0});
    castle->transform.SetAngle(90);
    object->transform.SetLocalScale({-2, 2, 1});
    Vec2 corner = object->transform.ToWorld({9.5f, 0.5f}).XY(), middle = object->transform.ToWorld({5, 2}).XY();
    EXPECT_TRUE(Physics::At(corner));
    // The object is scaled by 2, so two world units are one unit of the wall: exactly the 10 x 10
    // pixels of its corner, 100 in all.
    wall->Press(block, corner, {2, 2});
    EXPECT_EQ(wall->SolidCount(), 4000 - 100);
    EXPECT_FALSE(Physics::At(corner));
    EXPECT_TRUE(Physics::At(middle));
}

TEST_F(DestructibleSpriteTest, APieceIsACopyInTheSamePlace) {
    castle->transform.SetPosition({7, 1});
    witness->health = 30;
    body->SetVelocity({0.5f, 0});
    witness->Watch(*wall);
    CutColumn(7 + 3);
    // The column takes 400 pixels and leaves 65 columns on the right and 25 on the left, 2600 and
    // 1000. The larger part stays in the old object and is named first, and the split is told
    // before the change.
    EXPECT_THAT(witness->log, ElementsAre("piece 2600", "piece 1000", "changed 2600", "told"));

    ASSERT_EQ(castle->ChildCount(), 2);
    Ref<SceneObject> piece = castle->Child(1);
    EXPECT_EQ(piece->transform.Position(), object->transform.Position());
    EXPECT_EQ(piece->Get<Witness>()->health, 30);
    EXPECT_EQ(piece->Get<RigidBody>()->Velocity(), Vec2(0.5f, 0));
    EXPECT_TRUE(piece->Get<RigidBody>()->IsKinematic());
    // A piece keeps the whole frame and differs in its mask alone, which is why its position
    // equals that of the wall.
    EXPECT_EQ(piece->Get<DestructibleSprite>()->Frame(), wall->Frame());
    // Each circle must find one collider only: the two objects cover the same frame, but not the
    // same ground.
    EXPECT_THAT(Physics::AllInCircle({7 + 1, 2}, 0.1f), ElementsAre(piece->Get<Collider>()));
    EXPECT_THAT(Physics::AllInCircle({7 + 5, 2}, 0.1f), ElementsAre(object->Get<Collider>()));
}

TEST_F(DestructibleSpriteTest, CutsOrderedWhileTellingWaitTheirTurn) {
    witness->Watch(*wall);
    // Ordered in the middle of a "changed" event. The cut and the shatter must wait until that
    // event is over, so "told" follows directly.
    witness->answer = [&] {
        CutColumn(8);
        body->SetType(RigidBody::Type::Dynamic);
        wall->Shatter(3, 1);
    };
    CutColumn(0.5f);
    ASSERT_GE(witness->log.size(), 6u);
    // The shatter adds further lines, which aren't checked one by one.
    witness->log.resize(6);
    EXPECT_THAT(witness->log, ElementsAre("changed 3600", "told", "piece 2600", "piece 600", "changed 2600", "told"));
    int sum = 0;
    for (auto& sprite : SceneObject::FindAll<DestructibleSprite>()) sum += sprite->SolidCount();
    // Two columns of 400 are gone from 4000. Shattering itself loses nothing.
    EXPECT_EQ(sum, 3200);
    EXPECT_GE(castle->ChildCount(), 4);
}

TEST_F(DestructibleSpriteTest, AWholeSpriteCanVanish) {
    witness->Watch(*wall);
    wall->Press(block, {5, 2}, {50, 50});
    EXPECT_EQ(wall->SolidCount(), 0);
    EXPECT_TRUE(object->Get<PolygonCollider>()->IsEmpty());
    // Nothing is left to stand apart, so there is no split, just one change to zero. The object
    // itself lives on.
    EXPECT_THAT(witness->log, ElementsAre("changed 0", "told"));
    wall->Shatter(5, 1);
    wall->Press(block, {5, 2}, {50, 50});
    EXPECT_EQ(witness->log.size(), 2u);  // nothing is left to change
}

TEST_F(DestructibleSpriteTest, TellsEveryLostPixelOnce) {
    std::vector<int> lost;
    DestructibleSprite::pixelsTurned.Add(
        witness, std::function<void(Ref<DestructibleSprite>, const std::vector<int>&)>(
                     [&](auto, auto& pixels) { lost.insert(lost.end(), pixels.begin(), pixels.end()); }));
    // Setting the picture has marked an area as undrawn already. Taking it here leaves only the
    // cuts to be measured.
    wall->TakeUndrawn();
    wall->Press(block, {2, 2}, {1, 1});
    wall->Press(block, {2.5f, 2}, {1, 1});
    // The cuts take columns 15 to 24 and 20 to 29 of the same ten rows. The 50 pixels they share
    // are told only the first time: 100 + 50.
    EXPECT_EQ(lost.size(), 150u);
    // One rectangle around both cuts, with right and top one past the last pixel. Taking it
    // empties it.
    EXPECT_EQ(wall->TakeUndrawn(), (PixelRect{15, 15, 30, 25}));
    EXPECT_TRUE(wall->TakeUndrawn().IsEmpty());
}

}  // namespace
