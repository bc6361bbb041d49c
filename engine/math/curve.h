#pragma once
#include <vector>

#include "engine/math/vector.h"

// A value that changes over time as drawn by hand: it passes through every key, arrives
// and leaves with the key's tangents (value per time), and holds still before the first
// and after the last key.
class Curve {
public:
    struct Key {
        float time = 0, value = 0, inTangent = 0, outTangent = 0;
        friend bool operator==(const Key&, const Key&) = default;
    };

    Curve() = default;
    // In any order; they are sorted by time.
    explicit Curve(std::vector<Key> keys);

    static Curve Constant(float value) { return Curve({{0, value}}); }
    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
    // Flat at both ends: between 0 and 1 it is 3t² - 2t³.
    static Curve EaseInOut(float fromTime, float fromValue, float toTime, float toValue);

    // Smoothly through points of time and value.
    static Curve Through(const std::vector<Vec2>& points);

    // An empty curve is 0.
    float At(float time) const;

    const std::vector<Key>& Keys() const { return keys; }
    float Duration() const { return keys.empty() ? 0 : keys.back().time; }

    // Lets the curve run through its keys without a corner. The weight says which neighbour
    // a key leans to: 0 the one before, 1 the one after, 0.5 both alike.
    void SmoothTangents(float weight = 0.5f);

    friend bool operator==(const Curve&, const Curve&) = default;

private:
    std::vector<Key> keys;
};
