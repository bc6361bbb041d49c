#pragma once
#include "engine/math/smooth_damp.h"
#include "engine/object/time.h"

// Turns smoothly towards a rotation, a step each frame. `deriv` is the speed between the calls and starts at zero.
struct QuaternionUtil {
    static Quaternion SmoothDamp(Quaternion rot, Quaternion target, Vec4& deriv, float time) {
        return ::SmoothDamp(rot, target, deriv, time, Time::Delta());
    }
};
