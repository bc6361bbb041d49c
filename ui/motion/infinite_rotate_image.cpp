#include "ui/motion/infinite_rotate_image.h"

Tween InfiniteRotateImage::MakeLoop() {
    Transform& place = Target()->transform;
    if (rotationMode == RotationMode::Spin) {
        place.SetLocalAngle(0);
        return Tweens::Spin(Target(), {0, 0, rotationAngle}, 1)
            .Eased(Ease::Linear)
            .Repeated(Forever, Loop::Incremental)
            .InRealTime();
    }
    auto turn = [this](float angle) { return Tweens::Turn(Target(), angle, rotationDuration).Eased(Ease::InOutSine); };
    if (rotationMode == RotationMode::Swing) {
        float middle = applyOffset ? zOffset : 0;
        place.SetLocalAngle(middle - rotationAngle);
        return turn(middle + rotationAngle).Repeated(Forever, Loop::ThereAndBack).InRealTime();
    }
    place.SetLocalAngle(-rotationAngle);
    Sequence sequence(this);
    sequence.Append(turn(rotationAngle)).Wait(pauseDuration).Append(turn(-rotationAngle)).Wait(pauseDuration);
    return sequence.Repeated(Forever).InRealTime();
}
