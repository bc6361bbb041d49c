#include "home/retention/leaderboard/wlb_rotating_info.h"

#include "engine/motion/sequence.h"
#include "engine/motion/transform_tweens.h"

Event<>& WLBRotatingInfo::StartSequence() {
    if (!target) target = Object();
    KillSequence();
    Ref<WLBRotatingInfo> self = this;
    const auto turn = [&](float from, float to) {
        return Tweens::Between(self, from, to, rotateDuration, [self](float degrees) { self->Turn(degrees); })
            .Eased(Ease::InOutQuad);
    };
    sequence = Sequence(self)
                   .Append(turn(0, 90))
                   .Call([self] { self->OnFullyFlipped(); })
                   .Append(turn(90, 0))
                   .Wait(interval)
                   .Delayed(startDelay)
                   .Repeated(Forever);
    return OnFullyFlipped;
}

void WLBRotatingInfo::KillSequence() {
    OnFullyFlipped.Clear();
    sequence.Kill();
    if (target) Turn(0);
}

void WLBRotatingInfo::Turn(float degrees) { target->transform.SetLocalRotation(Quaternion::Euler({0, degrees, 0})); }
