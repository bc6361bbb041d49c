#pragma once
#include <functional>
#include <memory>
#include <string>
#include <type_traits>

#include "engine/math/color.h"
#include "engine/math/curve.h"
#include "engine/math/numbers.h"
#include "engine/math/vector.h"
#include "engine/motion/ease.h"
#include "engine/motion/motion.h"

// Something that changes over time by itself: a panel fades in, a coin jumps, a number
// counts up. Tweens are made by the functions below and in transform_tweens.h, and begin
// with the next frame:
//
//   Tweens::Scale(button, 1.1f, 0.2f).Eased(Ease::OutBack).Repeated(Forever, Loop::ThereAndBack);
//
// This is the handle, which may be dropped. The tween ends with its owner; an inactive owner
// doesn't stop it. A copied object has no tweens: it did not start any.
class Tween {
public:
    Tween() = default;
    Tween(const Tween& other) { *this = other; }
    Tween& operator=(const Tween& other);

    // Without a word it is Ease::OutQuad. A sequence runs evenly, its parts have their own.
    Tween Eased(Ease ease, float overshoot = UsualOvershoot) const;
    Tween Eased(Curve curve) const;
    // Waits first, but not again before further rounds.
    Tween Delayed(float seconds) const;
    Tween Repeated(int rounds, Loop loop = Loop::Restart) const;
    // Goes on while the world stands still. Within a sequence, the sequence decides.
    Tween InRealTime() const;
    Tween Named(std::string name) const;
    // One more whose end ends the tween, and by whom it can be found.
    Tween OwnedBy(Ref<const Referable> owner) const;
    Tween OnUpdate(std::function<void()> call) const;
    Tween OnComplete(std::function<void()> call) const;

    bool IsRunning() const;
    // Stops where it is. Whatever waits for its completion is not called.
    void Kill();
    // Jumps to the end, with all that is called on the way.
    void Complete();

protected:
    friend class Sequence;
    friend class TweenList;
    explicit Tween(const std::shared_ptr<Motion>& motion) : motion(motion) {}

    std::weak_ptr<Motion> motion;
};

namespace Tweens {

// The ground all others stand on: `begin` is called at the start of the way, and gives the
// function that shows a share of it.
Tween Play(Ref<const Referable> owner, float seconds, std::function<std::function<void(float share)>()> begin);

// From the value that it has when the tween begins to the given one. `get` and `set` are
// methods of the owner, or functions that take it:
//
//   Tweens::To(rect, &UiRect::Size, &UiRect::SetSize, Vec2(300, 80), 0.2f);
auto To(auto owner, auto get, auto set, auto value, float seconds) {
    Ref target(owner);
    using Value = std::decay_t<std::invoke_result_t<decltype(get), decltype(*target)>>;
    return Play(target, seconds, [target, get, set, to = Value(value)] {
        return [target, set, from = Value(std::invoke(get, *target)), to](float share) {
            std::invoke(set, *target, LerpUnclamped(from, to, share));
        };
    });
}

// The same with a field: Tweens::To(group, &CanvasGroup::opacity, 0, 0.2f).
template <class Class, class Value>
Tween To(auto owner, Value Class::*field, std::type_identity_t<Value> value, float seconds) {
    return To(
        owner, field, [field](Class& object, Value now) { object.*field = now; }, value, seconds);
}

// From one given value to another, each shown by `set`.
template <class Value>
Tween Between(Ref<const Referable> owner, Value from, std::type_identity_t<Value> to, float seconds,
              std::type_identity_t<std::function<void(Value)>> set) {
    return Play(owner, seconds, [=] { return [=](float share) { set(LerpUnclamped(from, to, share)); }; });
}

// Calls something later, unless it is killed before.
Tween Call(Ref<const Referable> owner, float seconds, std::function<void()> call);

// All tweens of this owner or of this name, parts of sequences too.
void Kill(Ref<const Referable> owner);
void Kill(const std::string& name);
void Complete(Ref<const Referable> owner);
void Complete(const std::string& name);

}  // namespace Tweens
