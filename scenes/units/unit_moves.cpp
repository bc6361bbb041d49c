/*
 * Builds, once for the whole program, the clips and rules by which units are animated. Each clip
 * is written as a chain of calls on a small builder that gathers curves for named parts and event
 * marks, then turns into a plain clip when it enters the list. Rules find clips by name, so a clip
 * and its rule must agree on the spelling. The finished set is constant and shared by whoever asks
 * for it.
 */
#include "scenes/units/unit_moves.h"

#include "field/combat/units/unit_animation_manager.h"

namespace {

using Property = AnimationClip::Property;
using Points = std::vector<Vec2>;  // of time and value

// Every call adds to the one clip inside and returns the same object, so calls can be chained in a
// single expression. Points carry absolute times within the clip, except in Hop and HandsUp, which
// work theirs out from its length.
class Move {
public:
    Move(const char* name, float length, bool isLooping)
        : clip{.name = name, .length = length, .isLooping = isLooping} {}

    Move& Turn(const char* part, const Points& points) { return Add(part, Property::Angle, points); }
    Move& X(const char* part, const Points& points) { return Add(part, Property::X, points); }
    Move& Y(const char* part, const Points& points) { return Add(part, Property::Y, points); }
    // As tall as the curve says; what it loses in height it gains in width.
    Move& Stretch(const Points& points) {
        Points widths;
        // Height and width add up to 2: a body pressed to 0.9 of its height becomes 1.1 wide, and
        // at 1 both are at rest.
        for (Vec2 point : points) widths.push_back({point.x, 2 - point.y});
        return Add("Mesh", Property::ScaleY, points).Add("Mesh", Property::ScaleX, widths);
    }
    // Times are shares of the clip's length, so one hop fits clips of different length. Select,
    // 0.5 long, leaves the ground at 0.075, is highest at 0.25 and lands at 0.425. The squash
    // begins and ends at 0.92, which keeps a looping hop free of a jolt at the seam.
    Move& Hop(float height) {
        float end = clip.length;
        Y("Mesh", {{0, 0}, {0.15f * end, 0}, {0.5f * end, height}, {0.85f * end, 0}, {end, 0}});
        return Stretch({{0, 0.92f},
                        {0.15f * end, 0.9f},
                        {0.32f * end, 1.07f},
                        {0.5f * end, 1},
                        {0.85f * end, 1.03f},
                        {end, 0.92f}});
    }
    Move& HandsUp() {
        float end = clip.length;
        // The hands are highest at half the clip, the moment at which Hop has its peak: 0.35 in
        // the MVP clip of 0.7.
        Points wave{{0, 1.1f}, {end / 2, 1.25f}, {end, 1.1f}};
        return Y("HandLJoint", wave)
            .Y("HandRJoint", wave)
            .X("HandLJoint", {{0, -0.05f}})
            .X("HandRJoint", {{0, -0.65f}});
    }
    Move& Tell(const char* event) {
        clip.marks.push_back({0, event});
        return *this;
    }

    // Lets a whole chain stand where a clip is expected. It returns a copy, which outlives the
    // temporary Move.
    operator AnimationClip() const { return clip; }

private:
    Move& Add(const char* part, Property property, const Points& points) {
        clip.tracks.push_back({part, property, Curve::Through(points)});
        return *this;
    }

    AnimationClip clip;
};

// All states share one trigger, and the number alone decides between them, so no two rules may
// have the same index.
AnimationRule State(const char* clip, int index) {
    return {.clip = clip,
            .trigger = "ChangeState",
            .conditions = {{"StateIndex", AnimationRule::Condition::Equals, float(index)}}};
}

// The curves of looping clips end on the value they began with, or the figure would jump at each
// repeat. Cheer1 has no curves and only tells its event. The legs in Training are timed for a
// length of 0.5: if trainingSeconds changes, Hop follows by itself, but these points must be
// changed by hand.
std::vector<AnimationClip> Clips() {
    return {
        Move("Idle", 2.4f, true).Turn("HeadJoint", {{0, -1.5f}, {1.2f, 1.5f}, {2.4f, -1.5f}}).Tell("Breathe"),
        Move("Shoot", 0.34f, false)
            .X("Mesh", {{0, 0}, {0.05f, -0.2f}, {0.34f, 0}})
            .Y("WeaponJoint", {{0, 0}, {0.04f, -0.24f}, {0.18f, 0.03f}, {0.34f, 0}})
            .Turn("HeadJoint", {{0, 0}, {0.06f, 11}, {0.34f, 0}})
            .Stretch({{0, 1}, {0.05f, 0.9f}, {0.16f, 1.05f}, {0.34f, 1}}),
        Move("Select", 0.5f, false).Hop(0.55f).Turn("HeadJoint", {{0, 0}, {0.2f, 9}, {0.4f, -4}, {0.5f, 0}}),
        // With the weapon held high.
        Move("Cheer0", 0.6f, true).Hop(0.4f).Turn("WeaponJoint", {{0, 25}, {0.3f, 50}, {0.6f, 25}}),
        // It throws its weapon up and catches it.
        Move("Cheer1", 0.6f, true).Tell("Rejoice"),
        // It dances on the spot.
        Move("Cheer2", 0.8f, true)
            .Turn("Mesh", {{0, 9}, {0.4f, -9}, {0.8f, 9}})
            .Y("Mesh", {{0, 0}, {0.2f, 0.16f}, {0.4f, 0}, {0.6f, 0.16f}, {0.8f, 0}})
            .Turn("HeadJoint", {{0, -10}, {0.4f, 10}, {0.8f, -10}}),
        // It bows, and jumps.
        Move("Cheer3", 1.1f, true)
            .Turn("Mesh", {{0, 0}, {0.25f, -14}, {0.5f, 4}, {0.8f, 0}, {1.1f, 0}})
            .Y("Mesh", {{0, 0}, {0.4f, 0}, {0.65f, 0.55f}, {0.9f, 0}, {1.1f, 0}}),
        Move("MVP", 0.7f, true).Hop(0.7f).HandsUp().Turn("HeadJoint", {{0, -8}, {0.35f, 8}, {0.7f, -8}}),
        Move("Training", trainingSeconds, true)
            .Hop(0.3f)
            .X("HandLJoint", {{0, 0.02f}})
            .X("HandRJoint", {{0, -0.75f}})
            .Turn("LegLJoint", {{0, 0}, {0.25f, -16}, {0.5f, 0}})
            .Turn("LegRJoint", {{0, 0}, {0.25f, -16}, {0.5f, 0}}),
        // Held by the scruff.
        Move("InAir", 0.7f, true)
            .Turn("LegLJoint", {{0, 24}, {0.35f, -24}, {0.7f, 24}})
            .Turn("LegRJoint", {{0, -24}, {0.35f, 24}, {0.7f, -24}})
            .Turn("Mesh", {{0, 5}, {0.35f, -5}, {0.7f, 5}}),
    };
}

}  // namespace

std::shared_ptr<const AnimationSet> UnitMoves() {
    using Manager = UnitAnimationManager;
    // Made at the first call and kept from then on. The cheers are chosen by the plain numbers 0
    // to 3, which the manager's named states must not use. Select and Shoot have triggers of their
    // own and ask for no state.
    static const auto moves = std::make_shared<const AnimationSet>(AnimationSet{
        .clips = Clips(),
        .rules = {State("Idle", Manager::Idle),
                  State("Cheer0", 0),
                  State("Cheer1", 1),
                  State("Cheer2", 2),
                  State("Cheer3", 3),
                  State("MVP", Manager::MVPCheer),
                  State("Training", Manager::Training),
                  State("InAir", Manager::InAir),
                  {.clip = "Select", .trigger = "OnSelect", .isOnTop = true},
                  {.clip = "Shoot", .trigger = "Shoot", .isOnTop = true}},
        .blendSeconds = 0.1f,
    });
    return moves;
}
