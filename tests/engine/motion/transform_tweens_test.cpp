/*
 * Runs tweens that move, turn, jump, shake and punch an object's transform, then checks the curves
 * they rest on: SmoothPath, Punch and the easing functions. The transform tests start a tween, let
 * a number of frames pass and compare the place midway and at the end. The curve tests need no
 * scene and ask for values directly. Half a second is 32 frames, so fractions of a tween fall on
 * whole frames.
 */
#include "engine/motion/transform_tweens.h"

#include <gmock/gmock.h>

#include "engine/motion/smooth_path.h"
#include "engine/motion/swing.h"
#include "tests/engine/object/world.h"

namespace {

class TransformTweens : public WorldTest {
protected:
    static constexpr double Step = 1 / 64.;  // half a second is 32 frames

    Ref<SceneObject> object = SceneObject::Create("object");
    Transform& place = object->transform;
};

TEST_F(TransformTweens, MovesInTheWorldOrAlongOneAxis) {
    auto parent = SceneObject::Create("parent");
    parent->transform.SetPosition({10, 0});
    object->SetParent(parent);
    Tweens::Move(object, {4, 2}, 0.5f);
    Frames(32);
    // Move aims at a world position: with the parent at x = 10, world 4 is local -6.
    EXPECT_EQ(place.LocalPosition(), Vec3(-6, 2));

    // The single axes are local, and each tween leaves the other axis alone, so both can run
    // together.
    Tweens::MoveX(object, 0, 0.5f);
    Tweens::MoveY(object, 8, 0.5f);
    Frames(32);
    EXPECT_EQ(place.LocalPosition(), Vec3(0, 8));
}

TEST_F(TransformTweens, TurnsTheShorterWayAndSpinsRoundAndRound) {
    place.SetLocalAngle(170);
    Tweens::Turn(object, -170, 0.5f).Eased(Ease::Linear);
    Frames(16);
    // Halfway from 170 to -170 lies 180, which may be reported with either sign.
    EXPECT_NEAR(std::abs(place.LocalAngle()), 180, 0.01f);
    Frames(16);
    EXPECT_NEAR(place.LocalAngle(), -170, 0.01f);

    place.SetLocalAngle(0);
    // Spin takes the whole angle rather than the shorter way: after 4 of 32 frames, -720 / 8 =
    // -90.
    Tweens::Spin(object, {0, 0, -720}, 0.5f).Eased(Ease::Linear);
    Frames(4);
    EXPECT_NEAR(place.LocalAngle(), -90, 0.01f);
    Frames(28);
    EXPECT_NEAR(place.LocalAngle(), 0, 0.01f);
}

TEST_F(TransformTweens, JumpsInOneArc) {
    Tweens::Jump(object, {8, 2}, 5, 0.5f);
    Frames(16);
    // Halfway along, the straight line is at (4, 1), and the arc adds its full height of 5.
    EXPECT_EQ(place.Position(), Vec3(4, 6));
    Frames(16);
    EXPECT_EQ(place.Position(), Vec3(8, 2));
}

TEST_F(TransformTweens, PunchesAndShakesComeToRest) {
    const Vec3 rest(3, 4);
    place.SetLocalPosition(rest);
    float farthest = 0, largest = 0, widest = 0;
    // These three change position, scale and angle, so they can run at once without disturbing
    // each other.
    Tweens::ShakePosition(object, {2, 2}, 0.5f, 20);
    Tweens::PunchScale(object, {0.5f, 0.5f}, 0.5f, 2, 1);
    Tweens::ShakeRotation(object, 15, 0.5f, 20);
    for (int i = 0; i < 32; ++i) {
        Frames(1);
        farthest = std::max(farthest, Distance(place.LocalPosition(), rest));
        largest = std::max(largest, place.LocalScale().x);
        widest = std::max(widest, std::abs(place.LocalAngle()));
    }
    EXPECT_GT(farthest, 1);
    // The strength limits the distance as a whole; 2 on each axis alone would allow 2.83.
    EXPECT_LE(farthest, 2.001f);
    EXPECT_FLOAT_EQ(largest, 1.5f);
    EXPECT_GT(widest, 2);
    EXPECT_LE(widest, 15.001f);
    EXPECT_EQ(place.LocalPosition(), rest);
    EXPECT_EQ(place.LocalScale(), Vec3::One());
    EXPECT_NEAR(place.LocalAngle(), 0, 1e-4f);
}

TEST_F(TransformTweens, PunchedRotationsAddToEachOtherAndToOtherTurns) {
    Tweens::PunchRotation(object, {0, 0, 10}, 0.5f, 4);
    Tweens::PunchRotation(object, {0, 0, 20}, 0.5f, 4);
    Frames(16);
    EXPECT_NEAR(place.LocalAngle(), 30, 0.01f);
    // Both punches are at their peak here, 10 + 20. A turn made from outside must survive them, so
    // a punch may add only its own change and not write back a remembered angle.
    place.SetLocalAngle(place.LocalAngle() + 40);
    Frames(16);
    EXPECT_NEAR(place.LocalAngle(), 40, 0.01f);
}

TEST(SmoothPath, GoesThroughItsPointsAtAnEvenPace) {
    const SmoothPath path({{0, 0}, {1, 3}, {10, 0}});
    const float step = path.Length() / 32;
    Vec3 last = path.At(0);
    float closest = 9;
    for (int i = 1; i <= 32; ++i) {
        const Vec3 next = path.At(float(i) / 32);
        // At takes a share of the length, not of the points: the second stretch is much longer
        // than the first, yet steps stay equal within a tenth.
        EXPECT_NEAR(Distance(last, next), step, step * 0.1f);
        last = next;
        closest = std::min(closest, Distance(last, {1, 3}));
    }
    EXPECT_EQ(last, Vec3(10, 0));
    // The nearest sample to a point on the path is at most about half a step away.
    EXPECT_LT(closest, step * 0.6f);
}

TEST(Punch, SwingsBackAsFarAsItIsElastic) {
    for (float elasticity : {0.f, 0.5f, 1.f}) {
        Punch punch(1, 4, elasticity);
        EXPECT_FLOAT_EQ(punch.At(0.25f), 1);
        // Only the backward swing depends on elasticity: at 0.5 it reaches -0.375, while the peaks
        // forward stay 1 and 0.5.
        EXPECT_FLOAT_EQ(punch.At(0.5f), -0.75f * elasticity);
        EXPECT_FLOAT_EQ(punch.At(0.75f), 0.5f);
        EXPECT_EQ(punch.At(1), 0);
    }
}

TEST(Ease, RunsFromStartToEndAndMirrorsItself) {
    // Relies on InOutFlash being the last value of the enum; one added after it would go
    // unchecked.
    for (int i = 0; i <= int(Ease::InOutFlash); ++i) {
        EXPECT_EQ(Eased(Ease(i), 0), 0);
        EXPECT_EQ(Eased(Ease(i), 1), 1);
    }
    // The values follow from the formulas: OutQuad at 0.5 is 1 - 0.5^2 = 0.75, and InSine at a
    // third is 1 - cos(30°). InOutBack starts by dipping below zero.
    const struct {
        Ease ease;
        float at, value;
    } cases[] = {{Ease::InSine, 1 / 3.f, 0.1339746f},  {Ease::OutQuad, 0.5f, 0.75f},
                 {Ease::InOutQuad, 0.25f, 0.125f},     {Ease::OutCubic, 0.5f, 0.875f},
                 {Ease::InQuint, 0.5f, 0.03125f},      {Ease::OutBack, 0.5f, 1.0876975f},
                 {Ease::InOutBack, 0.25f, -0.0996811f}};
    for (auto& c : cases) EXPECT_NEAR(Eased(c.ease, c.at), c.value, 1e-5f) << int(c.ease);
    EXPECT_GT(Eased(Ease::OutBack, 0.5f, 4), 1.3f);
    EXPECT_GT(Eased(Ease::OutFlash, 0.3f), 0.95f);
}

}  // namespace
