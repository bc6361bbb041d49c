#include "scenes/kit/ticking_clock.h"

#include "ui/motion/clock_rotation.h"

Made<ImageView> AddTickingClock(Ui parent, float size) {
    auto clock = parent.Picture("icons/clock_face").Size(size, size).Untouchable();
    constexpr float belowMiddle = 4 / 128.f;  // the knob is above the dial
    auto hand = clock.Picture("icons/clock_hand").At(0, -belowMiddle * size).Size(size, size).Untouchable();
    hand.Add<ClockRotation>();
    return clock;
}
