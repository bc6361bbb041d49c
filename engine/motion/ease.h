#pragma once

// How a movement gathers and loses speed: "in" starts slowly, "out" ends slowly.
enum class Ease {
    // clang-format off
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuint, OutQuint, InOutQuint,
    InBack, OutBack, InOutBack,     // draws back first, or goes a little too far
    InFlash, OutFlash, InOutFlash,  // almost all at once
    // clang-format on
};

// Goes a tenth of the way too far.
constexpr float UsualOvershoot = 1.70158f;

// How much of the way is done when the share t of the time is over.
float Eased(Ease ease, float t, float overshoot = UsualOvershoot);
