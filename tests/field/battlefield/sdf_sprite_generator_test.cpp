#include "field/battlefield/sdf_sprite_generator.h"

#include <gmock/gmock.h>

#include "tests/engine/object/world.h"

namespace {

using Puddle = SDFSpriteGenerator_SR;

class Puddles : public WorldTest {
protected:
    Puddles() {
        auto object = SceneObject::Create("Puddle");
        object->transform.SetPosition({10, 0});
        object->transform.SetLocalScale({2, 2, 1});
        goo = object->Add<GooRenderer>();
        puddle = object->Add<Puddle>();
    }

    Ref<GooRenderer> goo;
    Ref<Puddle> puddle;
};

TEST_F(Puddles, FollowTheirPoints) {
    puddle->pointsParent = SceneObject::Create("Points");
    for (Vec2 place : {Vec2{12, 1}, Vec2{10, 1}, Vec2{12, -1}, Vec2{10, -1}})
        SceneObject::Create("Point", puddle->pointsParent)->transform.SetPosition(place);
    puddle->Generate();
    std::vector<Vec2> places;
    for (const auto& drop : goo->drops) places.push_back(drop.place);
    EXPECT_THAT(places, testing::ElementsAre(Vec2(10, -1), Vec2(12, -1), Vec2(12, 1), Vec2(10, 1)));
    EXPECT_NEAR(goo->drops[0].radius, 1.2f, 1e-5);
}

TEST_F(Puddles, RunThroughAllPointsOfALoop) {
    puddle->mode = Puddle::FillMode::LoopSpline;
    puddle->Generate();
    ASSERT_EQ(goo->drops.size(), GooRenderer::Most);
    for (size_t i = 0; i < 4; ++i)
        EXPECT_LT(Distance(goo->drops[12 * i].place, Vec2(10, 0) + puddle->controlPoints[i] * 2), 1e-5);
    EXPECT_LT(goo->drops[6].place.y, -1) << "it bends outwards between two points";
}

}  // namespace
