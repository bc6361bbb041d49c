#include "field/castle/bounds_maker.h"

#include "engine/physics/box_collider.h"
#include "tests/engine/object/world.h"

namespace {

class BoundsOfChildren : public WorldTest {
protected:
    Ref<SceneObject> Mark(const std::string& name, Vec2 place) {
        auto mark = SceneObject::Create(name, root);
        mark->transform.SetLocalPosition(place);
        return mark;
    }
    ChildrenBounds2D::Result Measure() {
        return ChildrenBounds2D::BuildFromChildren({root}, false, 0.25f, nullptr, 0, {}, true);
    }

    Ref<SceneObject> root = SceneObject::Create("Root");
};

TEST_F(BoundsOfChildren, FindsTheCornersAndLeavesRoomAround) {
    const auto bottomLeft = Mark("a", {-2, 0}), bottomRight = Mark("b", {3, 0}), topLeft = Mark("c", {-2, 5});
    Mark("d", {3, 4});
    const auto bounds = Measure();
    EXPECT_EQ(bounds.rectWorld, Rect(-2.25f, -0.25f, 5.5f, 5.5f));
    EXPECT_EQ(bounds.bottomLeft, bottomLeft);
    EXPECT_EQ(bounds.bottomRight, bottomRight);
    EXPECT_EQ(bounds.topLeft, topLeft);
    EXPECT_EQ(bounds.topRight, nullptr);
    ASSERT_TRUE(bounds.collider);
    EXPECT_EQ(bounds.collider->Bounds().Centre(), Vec2(0.5f, 2.5f));
}

TEST_F(BoundsOfChildren, LeavesOutWhatIsHidden) {
    Mark("a", {0, 0});
    Mark("b", {1, 1});
    Mark("hidden", {50, 50})->SetActive(false);
    EXPECT_FLOAT_EQ(Measure().rectWorld.width, 1.5f);
}

TEST_F(BoundsOfChildren, AreNoneWithoutChildren) {
    EXPECT_FALSE(Measure().collider);
    EXPECT_FALSE(ChildrenBounds2D::BuildFromChildren({}, false, 0, nullptr, 0, {}, true).collider);
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"BuildFromChildren: root is null."});
}

}  // namespace
