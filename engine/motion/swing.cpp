#include "engine/motion/swing.h"

#include <algorithm>

#include "engine/math/angle.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/motion/ease.h"

namespace {

int Strikes(float seconds, int vibrato) { return std::max(2, int(seconds * vibrato)); }

// Each strike is quick at first and slows down to its turning point.
auto BetweenTurns(float t, int strikes, auto turn) {
    float place = Clamp01(t) * strikes;
    int strike = std::min(int(place), strikes - 1);
    return LerpUnclamped(turn(strike), turn(strike + 1), Eased(Ease::OutQuad, place - strike));
}

}  // namespace

Punch::Punch(float seconds, int vibrato, float elasticity)
    : strikes(Strikes(seconds, vibrato)), elasticity(Clamp01(elasticity)) {}

float Punch::Turn(int index) const {
    if (index == 0 || index == strikes) return 0;
    float strength = 1 - float(index - 1) / strikes;
    return index % 2 ? strength : -strength * elasticity;
}

float Punch::At(float t) const {
    return BetweenTurns(t, strikes, [this](int index) { return Turn(index); });
}

Shake::Shake(float seconds, int vibrato, float randomness, bool fadesOut) : turns(Strikes(seconds, vibrato) + 1) {
    float direction = Random::ForTheEye().Range(0.f, 360.f);
    for (size_t i = 1; i + 1 < turns.size(); ++i) {
        float strength = fadesOut ? 1 - float(i - 1) / (turns.size() - 1) : 1;
        turns[i] = Vec2(std::cos(ToRadians(direction)), std::sin(ToRadians(direction))) * strength;
        direction += 180 + Random::ForTheEye().Range(-randomness, randomness);
    }
}

Vec2 Shake::At(float t) const {
    return BetweenTurns(t, int(turns.size()) - 1, [this](int index) { return turns[index]; });
}
