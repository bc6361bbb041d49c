#include "engine/math/gradient.h"

#include <algorithm>
#include <utility>

#include "engine/math/numbers.h"

namespace {

template <class Key>
void Sort(std::vector<Key>& keys) {
    std::stable_sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) { return a.at < b.at; });
}

template <class Key, class Value>
Value Blend(const std::vector<Key>& keys, Value Key::*value, float t, Value none) {
    if (keys.empty()) return none;
    auto next = std::upper_bound(keys.begin(), keys.end(), t, [](float t, const Key& key) { return t < key.at; });
    if (next == keys.begin()) return keys.front().*value;
    if (next == keys.end()) return keys.back().*value;
    const Key& last = next[-1];
    return LerpUnclamped(last.*value, (*next).*value, (t - last.at) / (next->at - last.at));
}

}  // namespace

Gradient::Gradient(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas)
    : colors(std::move(colors)), alphas(std::move(alphas)) {
    Sort(this->colors);
    Sort(this->alphas);
}

Gradient::Gradient(Color from, Color to) : Gradient({{0, from}, {1, to}}, {{0, from.a}, {1, to.a}}) {}

Color Gradient::At(float t) const {
    return Blend(colors, &ColorKey::color, t, Color::White()).WithAlpha(Blend(alphas, &AlphaKey::alpha, t, 1.f));
}
