#include "engine/math/curve.h"

#include <algorithm>
#include <utility>

#include "engine/math/numbers.h"

namespace {

float Slope(const Curve::Key& from, const Curve::Key& to) {
    float duration = to.time - from.time;
    return duration > 0 ? (to.value - from.value) / duration : 0;
}

}  // namespace

Curve::Curve(std::vector<Key> keys) : keys(std::move(keys)) {
    std::stable_sort(this->keys.begin(), this->keys.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
}

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    float slope = Slope({fromTime, fromValue}, {toTime, toValue});
    return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

Curve Curve::EaseInOut(float fromTime, float fromValue, float toTime, float toValue) {
    return Curve({{fromTime, fromValue}, {toTime, toValue}});
}

Curve Curve::Through(const std::vector<Vec2>& points) {
    std::vector<Key> keys;
    for (Vec2 point : points) keys.push_back({point.x, point.y});
    Curve curve(std::move(keys));
    curve.SmoothTangents();
    return curve;
}

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;

    const Key &a = next[-1], &b = *next;
    float duration = b.time - a.time;
    float t = (time - a.time) / duration, t2 = t * t, t3 = t2 * t;
    float towardsB = 3 * t2 - 2 * t3;
    return a.value + (b.value - a.value) * towardsB +
           duration * (a.outTangent * (t3 - 2 * t2 + t) + b.inTangent * (t3 - t2));
}

void Curve::SmoothTangents(float weight) {
    if (keys.size() < 2) return;
    for (size_t i = 0; i < keys.size(); ++i) {
        float before = i > 0 ? Slope(keys[i - 1], keys[i]) : Slope(keys[0], keys[1]);
        float after = i + 1 < keys.size() ? Slope(keys[i], keys[i + 1]) : before;
        keys[i].inTangent = keys[i].outTangent = LerpUnclamped(before, after, weight);
    }
}
