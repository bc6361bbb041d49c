#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/motion/animation.h"
#include "engine/object/component.h"

// Plays the clips of an animation set on the parts below its object. The game only says
// what is going on, by parameters and triggers; the rules of the set choose the clip.
//
//   animator->Set("StateIndex", 20);
//   animator->Trigger("ChangeState");
//   animator->OnEvent("Landed", unit, &Unit::PlayLandingSound);
//
// It moves the parts after the tweens and before the late frame, where poses are adjusted.
class Animator : public Component {
public:
    float speed = 1;
    bool isInRealTime = false;

    // The parts must stand at rest now.
    void Use(std::shared_ptr<const AnimationSet> set);

    void Set(const std::string& parameter, float value) { parameters[parameter] = value; }
    float Get(const std::string& parameter) const;
    // Answered within the frame by the first rule that fits, else forgotten.
    void Trigger(const std::string& trigger) { triggers.push_back(trigger); }

    void Play(const std::string& clip);
    // Also true for one that plays on top.
    bool IsPlaying(const std::string& clip) const;

    // Calls a method of the owner at each mark of this name, with its number if it takes one.
    void OnEvent(const std::string& event, auto owner, auto method) {
        Ref target(owner);
        events[event].Add(target, std::function<void(int)>([target, method](int number) {
                              if constexpr (std::is_invocable_v<decltype(method), decltype(*target), int>)
                                  std::invoke(method, *target, number);
                              else
                                  std::invoke(method, *target);
                          }));
    }

    void OnWoken() override;

private:
    using Property = AnimationClip::Property;

    // One moving value of one part.
    struct Joint {
        Ref<SceneObject> part;
        Property property;
        float rest;
        std::vector<const Curve*> curves;  // by clip; none where the clip leaves it at rest
        float shown, blendFrom;            // relative to rest

        float Neutral() const { return property == Property::ScaleX || property == Property::ScaleY ? 1 : 0; }
        void Show(float value);
    };
    struct Playing {
        int clip = -1;
        float time = 0;
        bool isNew = true;  // a mark at its very start still lies ahead
    };

    static void AdvanceAll();
    void Advance(float seconds);
    void FollowRules();
    bool Holds(const AnimationRule& rule) const;
    void Begin(Playing& layer, int clip);
    void Advance(Playing& layer, float seconds, std::vector<AnimationClip::Mark>& reached);
    void ShowPose();
    Joint& JointOf(const AnimationClip::Track& track);

    std::shared_ptr<const AnimationSet> set;
    std::vector<Joint> joints;
    Playing base, top;
    float blended = 1;  // share of the way from the last clip's pose
    bool hasPosed = false;
    std::map<std::string, float> parameters;
    std::vector<std::string> triggers;
    std::vector<bool> heldBefore;  // by rule
    std::map<std::string, Wiring<int>> events;
};
