#include "home/result/moving_arrow_multiplier.h"

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/motion/transform_tweens.h"
#include "home/store/offers/rv_button_end_screen.h"

namespace {

constexpr float multipliers[] = {1.5f, 2, MovingArrowMultiplier::Best, 2, 1.5f};  // from the left to the right
constexpr float litSize = 1.45f;

}  // namespace

void MovingArrowMultiplier::OnStarted() {
    swing = Tweens::Between<float>(this, maxRotation, minRotation, duration, [this](float angle) { TurnTo(angle); })
                .Eased(Ease::InOutSine)
                .Repeated(Forever, Loop::ThereAndBack)
                .InRealTime();
}

void MovingArrowMultiplier::TurnTo(float angle) {
    rotation = angle;
    Place().SetLocalAngle(angle);
    LightUp(ZoneAt(angle));
}

void MovingArrowMultiplier::StopMoving() {
    if (swing.IsRunning()) {
        swing.Kill();
        Log::Info(Format("Arrow stopped at: {0}", rotation));
    }
    DetermineRewards();
}

void MovingArrowMultiplier::DetermineRewards() {
    multiplier = multipliers[size_t(ZoneAt(rotation))];
    rvButton->SetShouldDecrease();
}

int MovingArrowMultiplier::ZoneAt(float angle) const {
    const float distance = std::abs(angle);
    const int fromMiddle = distance > zone1RotLimit ? 2 : distance > zone2RotLimit ? 1 : 0;
    return angle > 0 ? 2 - fromMiddle : 2 + fromMiddle;
}

// The number under the arrow grows, so that one sees what a press would bring.
void MovingArrowMultiplier::LightUp(int zone) {
    if (zone == litZone) return;
    const auto grow = [this](int index, float size) {
        if (index >= 0 && index < int(zones.size())) Tweens::Scale(zones[size_t(index)], size, 0.1f).InRealTime();
    };
    grow(litZone, 1);
    grow(litZone = zone, litSize);
}
