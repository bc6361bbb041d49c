/*
 * Chooses clips by rules and writes their curves onto the parts of an object, once per frame for
 * all animators. Use gathers one joint for each pair of part and property that the clips move.
 * Each frame then follows the rules, moves the time of the two layers, blends and shows the pose,
 * and at last calls the events of the marks passed. A joint keeps its value relative to rest,
 * which lets clips blend without knowing where the part stands.
 */
#include "engine/motion/animator.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/math/numbers.h"
#include "engine/object/frame.h"
#include "engine/object/scene_object.h"

namespace {

float Read(const Transform& place, AnimationClip::Property property) {
    switch (property) {
        case AnimationClip::Property::X:
            return place.LocalPosition().x;
        case AnimationClip::Property::Y:
            return place.LocalPosition().y;
        case AnimationClip::Property::Angle:
            return place.LocalAngle();
        case AnimationClip::Property::ScaleX:
            return place.LocalScale().x;
        case AnimationClip::Property::ScaleY:
            return place.LocalScale().y;
    }
    return 0;
}

void Write(Transform& place, AnimationClip::Property property, float value) {
    // The setters take all three numbers, so the ones this property leaves alone are read first
    // and passed back.
    Vec3 position = place.LocalPosition(), scale = place.LocalScale();
    switch (property) {
        case AnimationClip::Property::X:
            return place.SetLocalPosition({value, position.y, position.z});
        case AnimationClip::Property::Y:
            return place.SetLocalPosition({position.x, value, position.z});
        case AnimationClip::Property::Angle:
            return place.SetLocalAngle(value);
        case AnimationClip::Property::ScaleX:
            return place.SetLocalScale({value, scale.y, scale.z});
        case AnimationClip::Property::ScaleY:
            return place.SetLocalScale({scale.x, value, scale.z});
    }
}

// The first one below the object, depth first.
Ref<SceneObject> FindPart(Ref<SceneObject> object, const std::string& name) {
    if (name.empty()) return object;
    for (auto& child : object->Children()) {
        if (child->name == name) return child;
        if (auto found = FindPart(child, name)) return found;
    }
    return nullptr;
}

}  // namespace

// Starts afresh with another set, which must not be null. Parameters, waiting triggers and event
// listeners stay. The joints point to curves inside the set, and holding it here keeps those
// pointers valid.
void Animator::Use(std::shared_ptr<const AnimationSet> newSet) {
    set = std::move(newSet);
    joints.clear();
    base = top = {};
    hasPosed = false;
    // A rule without trigger whose conditions hold already thus acts in the first frame.
    heldBefore.assign(set->rules.size(), false);
    for (size_t clip = 0; clip < set->clips.size(); ++clip)
        for (auto& track : set->clips[clip].tracks) JointOf(track).curves[clip] = &track.curve;
    if (!set->clips.empty()) base.clip = 0;
}

// Finds or makes the joint for a track. The reference lasts until the next joint is added, since
// the vector may move.
Animator::Joint& Animator::JointOf(const AnimationClip::Track& track) {
    auto part = FindPart(Object(), track.part);
    // The joint is made all the same, without a part, and Show then writes nothing.
    if (!part) Log::Error("Animator of " + Object()->name + ": no part \"" + track.part + '"');
    auto known = std::find_if(joints.begin(), joints.end(),
                              [&](Joint& joint) { return joint.part == part && joint.property == track.property; });
    if (known != joints.end()) return *known;

    // Rest is whatever the part shows at this moment; a part caught in mid-movement would keep
    // that offset.
    Joint joint{part, track.property, part ? Read(part->transform, track.property) : 0, {}, 0, 0};
    joint.curves.resize(set->clips.size());
    joint.shown = joint.blendFrom = joint.Neutral();
    return joints.emplace_back(std::move(joint));
}

void Animator::OnWoken() {
    // A static is set up once, so the first animator to wake registers the step for all of them.
    static bool isInFrame = (Frame::At(Frame::Stage::Animators, AdvanceAll), true);
    (void)isInFrame;
}

float Animator::Get(const std::string& parameter) const {
    auto found = parameters.find(parameter);
    // A parameter that was not set counts as 0, so a condition that it equals 0 holds from the
    // start.
    return found == parameters.end() ? 0 : found->second;
}

// Begins again from time 0 even if the clip runs already.
void Animator::Play(const std::string& clip) { Begin(base, set->IndexOf(clip)); }

bool Animator::IsPlaying(const std::string& clip) const {
    int index = set->IndexOf(clip);
    // A clip that has ended without a next one still counts, as the base layer holds its last
    // pose.
    return base.clip == index || top.clip == index;
}

void Animator::AdvanceAll() {
    for (auto& animator : SceneObject::FindAll<Animator>())
        if (animator && animator->set && animator->IsActiveAndEnabled())
            animator->Advance(animator->isInRealTime ? Time::UnscaledDelta() : Time::Delta());
}

// The rules come first so that a trigger shows in the same frame.
void Animator::Advance(float seconds) {
    FollowRules();
    std::vector<AnimationClip::Mark> reached;
    Advance(base, seconds * speed, reached);
    Advance(top, seconds * speed, reached);
    // Not multiplied by `speed`: a blend lasts equally long for slow and fast clips. With 0.15
    // seconds, a frame of 0.05 does a third.
    blended = set->blendSeconds > 0 ? std::min(blended + seconds / set->blendSeconds, 1.f) : 1;
    ShowPose();
    // Last, since whoever hears of it may change or destroy everything here.
    for (auto& mark : reached)
        if (auto event = events.find(mark.event); event != events.end() && IsActiveAndEnabled())
            Log::Guard("Animator", [&] { event->second(mark.number); });
}

void Animator::FollowRules() {
    // Taken out as a whole, so what no rule uses is gone after this pass.
    auto fired = std::exchange(triggers, {});
    for (size_t i = 0; i < set->rules.size(); ++i) {
        const AnimationRule& rule = set->rules[i];
        bool holds = Holds(rule), heldUntilNow = heldBefore[i];
        // Noted for every rule before any is skipped. A rule without trigger acts in the frame its
        // conditions begin to hold and must see them fail before it acts again.
        heldBefore[i] = holds;
        if (!holds) continue;
        if (rule.trigger.empty()) {
            if (heldUntilNow) continue;
        } else {
            auto trigger = std::find(fired.begin(), fired.end(), rule.trigger);
            if (trigger == fired.end()) continue;
            // One trigger serves one rule; set twice, it can serve two.
            fired.erase(trigger);
        }
        Begin(rule.isOnTop ? top : base, set->IndexOf(rule.clip));
    }
}

bool Animator::Holds(const AnimationRule& rule) const {
    // Without conditions this is true, so such a rule depends on its trigger alone.
    return std::all_of(rule.conditions.begin(), rule.conditions.end(), [this](auto& condition) {
        float value = Get(condition.parameter);
        switch (condition.relation) {
            case AnimationRule::Condition::Equals:
                return value == condition.value;
            case AnimationRule::Condition::IsAbove:
                return value > condition.value;
            case AnimationRule::Condition::IsBelow:
                return value < condition.value;
        }
        return false;
    });
}

// Nobody has seen it at rest, so the first clip has nothing to come from.
void Animator::Begin(Playing& layer, int clip) {
    layer = {clip};
    blended = hasPosed ? 0 : 1;
    // The blend starts from what is on screen, even halfway through another blend, so nothing
    // jumps. Both layers share it.
    for (Joint& joint : joints) joint.blendFrom = joint.shown;
}

void Animator::Advance(Playing& layer, float seconds, std::vector<AnimationClip::Mark>& reached) {
    if (layer.clip < 0) return;
    const AnimationClip& clip = set->clips[layer.clip];
    // Collects marks after the old time and up to the new one, the end included, so that a mark on
    // the border of two frames is reported once. Time 0 has nothing before it and needs `isNew`.
    auto pass = [&](float to) {
        for (auto& mark : clip.marks)
            if ((mark.time > layer.time || (layer.isNew && mark.time == 0)) && mark.time <= to) reached.push_back(mark);
        layer.time = to;
        layer.isNew = false;
    };

    float to = layer.time + seconds;
    // A long frame may cover several rounds: length 1, time 0.9 and 1.3 seconds more pass the end
    // twice and stop at 0.2. A length of 0 would never leave this loop.
    while (clip.isLooping && clip.length > 0 && to >= clip.length) {
        pass(clip.length);
        to -= clip.length;
        layer.time = 0;
        layer.isNew = true;
    }
    pass(std::min(to, clip.length));
    bool isOver = !clip.isLooping && to >= clip.length;
    // On top, an empty next name gives -1, which frees the layer and blends back to the clip
    // below. On the base it would drop the last pose, so there it is left alone.
    if (isOver && (&layer == &top || !clip.next.empty())) Begin(layer, set->IndexOf(clip.next));
}

void Animator::ShowPose() {
    auto curveOf = [](const Joint& joint, const Playing& layer) {
        return layer.clip < 0 ? nullptr : joint.curves[layer.clip];
    };
    // Decided joint by joint: the top clip wins where it has a curve, the base moves the rest, and
    // what neither moves goes back to rest.
    for (Joint& joint : joints) {
        float value = joint.Neutral();
        if (const Curve* curve = curveOf(joint, top))
            value = curve->At(top.time);
        else if (const Curve* below = curveOf(joint, base))
            value = below->At(base.time);
        joint.Show(LerpUnclamped(joint.blendFrom, value, blended));
    }
    hasPosed = true;
}

void Animator::Joint::Show(float value) {
    shown = value;
    // Neutral tells scales from the others: a scale of 2 at rest with value 1.5 becomes 3, a
    // position of 2 becomes 3.5.
    if (part) Write(part->transform, property, Neutral() == 1 ? rest * value : rest + value);
}
