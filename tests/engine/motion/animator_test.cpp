/*
 * Plays clips on a small figure and checks its transforms and the events it hears. Parameters and
 * triggers choose a clip through the rules of a shared AnimationSet, the clip's tracks move the
 * named parts, and its marks call the listener. Track values build on the pose the parts had at
 * rest: positions and angles are added, scales multiplied. Times are counted in sixteenths of a
 * second, so expected poses are exact fractions of a clip.
 */
#include "engine/motion/animator.h"

#include <gmock/gmock.h>

#include "tests/engine/object/world.h"

using testing::ElementsAre;

namespace {

using Property = AnimationClip::Property;

class Listener : public Component {
public:
    void Land() { notes.push_back("land"); }
    void Step(int foot) { notes.push_back("step " + std::to_string(foot)); }
    std::vector<std::string> notes;
};

// A little figure whose body hops, walks and shoots.
class AnimatorTest : public WorldTest {
protected:
    AnimatorTest() {
        // The rest pose is neither zero nor one, so a track that overwrote it instead of building
        // on it would show.
        SceneObject::Create("body", figure)->transform.SetLocalPosition({2, 3});
        SceneObject::Create("gun", figure->Child("body"))->transform.SetLocalScale({2, 1});
        AnimationSet set;
        // Without blending a pose is reached at once; the blending tests raise this later through
        // sharedSet, which the animator reads while running.
        set.blendSeconds = 0;
        set.clips = {
            {.name = "idle", .tracks = {}},
            {.name = "hop",
             .length = 0.5f,
             .tracks = {{"body", Property::Y, Curve::Linear(0, 0, 0.5f, 4)}},
             .marks = {{0.5f, "land"}},
             .next = "idle"},
            {.name = "walk",
             .length = 0.25f,
             .isLooping = true,
             .tracks = {{"body", Property::X, Curve::Linear(0, 0, 0.25f, 1)},
                        {"gun", Property::Angle, Curve::Constant(10)}},
             .marks = {{0, "step", 1}, {0.125f, "step", 2}}},
            {.name = "shoot", .length = 0.25f, .tracks = {{"gun", Property::ScaleX, Curve::Constant(1.5f)}}},
        };
        // Order matters: with state 1 both rules for "change" hold, and hop wins because it stands
        // before the unconditional idle.
        set.rules = {
            {.clip = "hop", .trigger = "change", .conditions = {{"state", AnimationRule::Condition::Equals, 1}}},
            {.clip = "idle", .trigger = "change"},
            {.clip = "walk", .conditions = {{"speed", AnimationRule::Condition::IsAbove, 0.5f}}},
            {.clip = "shoot", .trigger = "shoot", .isOnTop = true},
        };
        sharedSet = std::make_shared<AnimationSet>(set);
        animator->Use(sharedSet);
        for (auto* event : {"land", "nothing"}) animator->OnEvent(event, listener, &Listener::Land);
        animator->OnEvent("step", listener, &Listener::Step);
    }

    static Transform& Body(Ref<SceneObject> figure) { return figure->Child("body")->transform; }
    static Transform& Gun(Ref<SceneObject> figure) { return figure->Child("body")->Child("gun")->transform; }
    // Sixteenths of a second.
    static void Play(int count) { Frames(count * 2, 1 / 32.); }

    Ref<SceneObject> figure = SceneObject::Create("figure");
    Ref<Animator> animator = figure->Add<Animator>();
    Ref<Listener> listener = figure->Add<Listener>();
    std::shared_ptr<AnimationSet> sharedSet;
};

TEST_F(AnimatorTest, ATriggerChoosesByTheParameters) {
    animator->Trigger("change");
    Play(1);
    EXPECT_TRUE(animator->IsPlaying("idle"));
    animator->Set("state", 1);
    // Changing a parameter alone does not start a clip whose rule waits for a trigger.
    Play(1);
    EXPECT_TRUE(animator->IsPlaying("idle"));
    animator->Trigger("change");
    Play(4);
    // A quarter of a second is half of the hop, so the track stands at 2 of 4, on top of the 3 at
    // rest.
    EXPECT_FLOAT_EQ(Body(figure).LocalPosition().y, 3 + 2);
    EXPECT_TRUE(listener->notes.empty());
    Play(4);
    EXPECT_TRUE(animator->IsPlaying("idle"));
    Play(1);
    EXPECT_EQ(Body(figure).LocalPosition(), Vec3(2, 3));
    EXPECT_THAT(listener->notes, ElementsAre("land"));
}

TEST_F(AnimatorTest, AConditionActsWhenItBeginsToHoldAndMarksReturnEachRound) {
    animator->Set("speed", 1);
    Play(1);
    // Speed is still above the limit, yet idle stays: the rule acts when its condition turns true,
    // not while it holds.
    animator->Play("idle");
    Play(1);
    EXPECT_TRUE(animator->IsPlaying("idle"));
    listener->notes.clear();

    animator->Set("speed", 0);
    Play(1);
    animator->Set("speed", 2);
    // Five sixteenths are one round of 0.25 s and a quarter of the next, which puts x at 2 + 0.25
    // and passes the mark at 0 twice.
    Play(5);
    EXPECT_FLOAT_EQ(Body(figure).LocalPosition().x, 2.25f);
    EXPECT_THAT(listener->notes, ElementsAre("step 1", "step 2", "step 1"));
}

TEST_F(AnimatorTest, AClipOnTopLeavesTheOneBelowRunning) {
    animator->Set("speed", 1);
    animator->Trigger("shoot");
    Play(1);
    // The scale is 2 * 1.5 from shoot, while the angle and the body's place still come from walk.
    EXPECT_FLOAT_EQ(Gun(figure).LocalScale().x, 3);
    EXPECT_NEAR(Gun(figure).LocalAngle(), 10, 1e-4f);
    EXPECT_FLOAT_EQ(Body(figure).LocalPosition().x, 2.25f);
    Play(4);
    EXPECT_FLOAT_EQ(Gun(figure).LocalScale().x, 2);
    EXPECT_TRUE(animator->IsPlaying("walk"));
}

TEST_F(AnimatorTest, BlendsFromPoseToPose) {
    sharedSet->blendSeconds = 0.125f;
    // Gives the animator a pose to blend from before the trigger; one sixteenth is then half of
    // the blend, midway between 2 and 3.
    Play(2);
    animator->Trigger("shoot");
    Play(1);
    EXPECT_FLOAT_EQ(Gun(figure).LocalScale().x, 2.5f);
    Play(1);
    EXPECT_FLOAT_EQ(Gun(figure).LocalScale().x, 3);
}

// The clock of a battle was seen for a moment before its first turn, without a time on it.
TEST_F(AnimatorTest, BeginsInItsFirstPose) {
    sharedSet->blendSeconds = 0.125f;
    animator->Trigger("shoot");
    Play(1);
    EXPECT_FLOAT_EQ(Gun(figure).LocalScale().x, 3);
}

TEST_F(AnimatorTest, ACopyMadeInMidAirMovesItsOwnParts) {
    animator->Play("hop");
    Play(4);
    auto copy = Instantiate(figure);
    // With the original gone, the copy can only move on if its animator has found its own body. It
    // carries on from 0.25 s, so two sixteenths later the hop is at 0.375 / 0.5 * 4 = 3.
    Destroy(figure);
    Play(2);
    EXPECT_FLOAT_EQ(Body(copy).LocalPosition().y, 3 + 3);
    Play(3);
    EXPECT_EQ(Body(copy).LocalPosition(), Vec3(2, 3));
    EXPECT_THAT(copy->Get<Listener>()->notes, ElementsAre("land"));
}

}  // namespace
