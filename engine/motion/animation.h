#pragma once
#include <string>
#include <vector>

#include "engine/math/curve.h"

// One movement of an object's parts: a hop, a cheer, a door that opens. It is drawn as
// curves over time, relative to how each part stands at rest, so that the same hop suits
// every unit.
struct AnimationClip {
    enum class Property { X, Y, Angle, ScaleX, ScaleY };

    struct Track {
        std::string part;  // name of an object below the animator's; empty for that object itself
        Property property;
        Curve curve;  // added to the value at rest; scales are multiplied
    };
    // Tells the game that a certain moment is reached: the foot lands, the lid is open.
    struct Mark {
        float time;
        std::string event;
        int number = 0;
    };

    std::string name;
    float length = 1;
    bool isLooping = false;
    std::vector<Track> tracks;
    std::vector<Mark> marks = {};
    // Plays after this one; without it the last pose stays.
    std::string next = {};
};

// When which clip plays.
struct AnimationRule {
    struct Condition {
        std::string parameter;
        enum Relation { Equals, IsAbove, IsBelow } relation;
        float value;  // true is 1
    };

    std::string clip;
    // Acts when this trigger is set; without one, when its conditions begin to hold.
    std::string trigger = {};
    std::vector<Condition> conditions = {};
    // Plays once over the clip that runs, which goes on below: a shot while walking.
    bool isOnTop = false;
};

// All that a kind of object can play. The first clip is played from the start.
struct AnimationSet {
    std::vector<AnimationClip> clips;
    std::vector<AnimationRule> rules = {};
    float blendSeconds = 0.15f;  // from one clip to the other

    // -1 for an empty name; one that is not there is an error.
    int IndexOf(const std::string& clip) const;
};
