#pragma once
#include "engine/motion/tween.h"

// Tweens one after another and side by side, with pauses and calls between them:
//
//   Sequence(this)
//       .Append(Tweens::Scale(star, 1.2f, 0.1f))
//       .Join(Tweens::MoveY(star, 40, 0.1f).Delayed(0.05f))
//       .Wait(0.5f)
//       .Call([this] { Close(); });
//
// It has to be complete before the frame in which it begins, and ends with its owner. A part
// whose own owner is gone is left out.
class Sequence : public Tween {
public:
    explicit Sequence(Ref<const Referable> owner);

    // At the end of all that is there.
    Sequence& Append(const Tween& tween);
    // Begins together with what was added last, be it a call or a pause.
    Sequence& Join(const Tween& tween);
    Sequence& Insert(double time, const Tween& tween);
    Sequence& Wait(double seconds);
    Sequence& Call(std::function<void()> call);
    Sequence& CallAt(double time, std::function<void()> call);

private:
    SequenceMotion& Parts() const;

    double lastStart = 0;
};
