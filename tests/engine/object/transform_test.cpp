#include "tests/engine/object/world.h"

namespace {

class Places : public WorldTest {
protected:
    static void ExpectNear(Vec3 a, Vec3 b) { EXPECT_NEAR(Distance(a, b), 0, 1e-4) << a.x << ' ' << a.y << ' ' << a.z; }
    Ref<SceneObject> parent = SceneObject::Create("parent"), child = SceneObject::Create("child", parent);
};

TEST_F(Places, FollowTheParent) {
    child->transform.SetLocalPosition({1, 0});
    ExpectNear(child->transform.Position(), {1, 0});
    parent->transform.SetPosition({5, 5});
    parent->transform.SetAngle(90);
    parent->transform.SetLocalScale({2, 2, 1});
    ExpectNear(child->transform.Position(), {5, 7});
    ExpectNear(child->transform.Up(), {-1, 0});
    ExpectNear(child->transform.ToLocal(child->transform.ToWorld({3, 4})), {3, 4});
}

// An enemy's castle is the player's, mirrored: muzzles must still point where they seem to.
TEST_F(Places, AreMirroredByNegativeScales) {
    parent->transform.SetLocalScale({-1, 1, 1});
    child->transform.SetLocalPosition({1, 0});
    child->transform.SetLocalAngle(30);
    ExpectNear(child->transform.Position(), {-1, 0});
    EXPECT_NEAR(child->transform.Angle(), -30, 1e-3);
    ExpectNear(child->transform.Right(), {-std::cos(ToRadians(30)), std::sin(ToRadians(30))});
    child->transform.SetRight({0, 1});
    ExpectNear(child->transform.Right(), {0, 1});
    child->transform.SetAngle(45);
    EXPECT_NEAR(child->transform.Angle(), 45, 1e-3);
    child->transform.SetPosition({7, 8});
    ExpectNear(child->transform.LocalPosition(), {-7, 8});
}

TEST_F(Places, StayOrFollowWhenTheParentChanges) {
    parent->transform.SetPosition({3, 0});
    child->transform.SetPosition({4, 4});
    child->SetParent(nullptr);
    ExpectNear(child->transform.Position(), {4, 4});
    child->SetParent(parent, SceneObject::Keep::LocalPlace);
    ExpectNear(child->transform.Position(), {7, 4});
    EXPECT_THROW(parent->SetParent(child), std::invalid_argument);
}

TEST_F(Places, ReportMovesOnceUntilTheyAreTaken) {
    child->transform.ReportMoves(true);
    EXPECT_EQ(Transform::TakeMoved(), std::vector{child.Get()});
    parent->transform.SetPosition({1, 1});
    parent->transform.SetPosition({2, 1});
    EXPECT_EQ(Transform::TakeMoved(), std::vector{child.Get()});
    EXPECT_TRUE(Transform::TakeMoved().empty());
    parent->transform.SetPosition({3, 1});
    Destroy(parent);
    EXPECT_TRUE(Transform::TakeMoved().empty());
}

}  // namespace
