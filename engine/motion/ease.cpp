/*
 * Bends the share of time into a share of the way. One accelerating curve per family is enough:
 * the other ways are made by mirroring it.
 */
#include "engine/motion/ease.h"

#include <cmath>

#include "engine/math/angle.h"

namespace {

// Both must keep the order of Ease, whose entries after Linear come in threes.
enum class Family { Sine, Quad, Cubic, Quint, Back, Flash };
enum class Way { In, Out, InOut };

float In(Family family, float t, float overshoot) {
    switch (family) {
        case Family::Sine:
            return 1 - std::cos(t * Pi / 2);
        case Family::Quad:
            return t * t;
        case Family::Cubic:
            return t * t * t;
        case Family::Quint:
            return t * t * t * t * t;
        case Family::Back:
            return t * t * ((overshoot + 1) * t - overshoot);
        case Family::Flash:
            return std::pow(t, 10.f);
    }
    return t;
}

}  // namespace

float Eased(Ease ease, float t, float overshoot) {
    if (ease == Ease::Linear || t <= 0 || t >= 1) return t <= 0 ? 0 : t >= 1 ? 1 : t;
    // InOutCubic is 9, so the index is 8: family 2 is Cubic, way 2 is InOut.
    int index = int(ease) - int(Ease::InSine);
    auto family = Family(index / 3);
    switch (Way(index % 3)) {
        case Way::In:
            return In(family, t, overshoot);
        case Way::Out:
            return 1 - In(family, 1 - t, overshoot);
        case Way::InOut:
            break;
    }
    // Each half is only half as high: draw back further, to be seen as much.
    overshoot *= 1.525f;
    // With Quad, 0.25 gives 0.125 and 0.75 gives 0.875.
    return t < 0.5f ? In(family, 2 * t, overshoot) / 2 : 1 - In(family, 2 - 2 * t, overshoot) / 2;
}
