#include "field/combat/update_based_infinite_rotator.h"

#include "engine/math/numbers.h"

void UpdateBasedInfiniteRotator::OnWoken() {
    _initialRotation = useLocalRotation ? Place().LocalRotation() : Place().Rotation();
}

void UpdateBasedInfiniteRotator::OnFrame() {
    if (!_isPlaying || secondsPerRotation <= 0) return;
    _angle = Repeat(_angle + Time::UnscaledDelta() / secondsPerRotation * 360, 360);
    const Vec3 axes[] = {{_angle, 0, 0}, {0, _angle, 0}, {0, 0, _angle}};
    Show(_initialRotation * Quaternion::Euler(axes[size_t(axis)]));
}

void UpdateBasedInfiniteRotator::ResetRotation() {
    _angle = 0;
    Show(_initialRotation);
}

void UpdateBasedInfiniteRotator::Show(Quaternion rotation) {
    if (useLocalRotation)
        Place().SetLocalRotation(rotation);
    else
        Place().SetRotation(rotation);
}
