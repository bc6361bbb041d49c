#include "engine/motion/transform_tweens.h"

#include "engine/motion/swing.h"

namespace {

// A tween of one property of the transform.
Tween To(Ref<SceneObject> object, auto get, auto set, auto to, float seconds) {
    return Tweens::To(
        object, [get](SceneObject& o) { return (o.transform.*get)(); },
        [set](SceneObject& o, auto value) { (o.transform.*set)(value); }, to, seconds);
}

Tween MoveAxis(Ref<SceneObject> object, float Vec3::*axis, float to, float seconds) {
    return Tweens::To(
        object, [axis](SceneObject& o) { return o.transform.LocalPosition().*axis; },
        [axis](SceneObject& o, float value) {
            Vec3 position = o.transform.LocalPosition();
            position.*axis = value;
            o.transform.SetLocalPosition(position);
        },
        to, seconds);
}

// For movements that have their own rhythm.
Tween PlayEvenly(Ref<SceneObject> object, float seconds, auto begin) {
    return Tweens::Play(object, seconds, begin).Eased(Ease::Linear);
}

Tween Punched(Ref<SceneObject> object, auto get, auto set, Vec3 by, Punch punch, float seconds) {
    return PlayEvenly(object, seconds, [=] {
        return [=, rest = (object->transform.*get)()](float t) { (object->transform.*set)(rest + by * punch.At(t)); };
    });
}

}  // namespace

Tween Tweens::Move(Object object, Vec3 to, float seconds) {
    return ::To(object, &Transform::Position, &Transform::SetPosition, to, seconds);
}
Tween Tweens::MoveLocal(Object object, Vec3 to, float seconds) {
    return ::To(object, &Transform::LocalPosition, &Transform::SetLocalPosition, to, seconds);
}

Tween Tweens::MoveX(Object object, float to, float seconds) { return MoveAxis(object, &Vec3::x, to, seconds); }
Tween Tweens::MoveY(Object object, float to, float seconds) { return MoveAxis(object, &Vec3::y, to, seconds); }

Tween Tweens::Jump(Object object, Vec3 to, float height, float seconds) {
    return PlayEvenly(object, seconds, [=] {
        return [=, from = object->transform.Position()](float t) {
            Vec3 lift(0, height * 4 * t * (1 - t));
            object->transform.SetPosition(LerpUnclamped(from, to, t) + lift);
        };
    });
}

Tween Tweens::Turn(Object object, Quaternion to, float seconds) {
    return Play(object, seconds, [=] {
        return [=, from = object->transform.LocalRotation()](float t) {
            object->transform.SetLocalRotation(Slerp(from, to, t));
        };
    });
}
Tween Tweens::Turn(Object object, float degrees, float seconds) {
    return Turn(object, Quaternion::AboutZ(degrees), seconds);
}

Tween Tweens::Spin(Object object, Vec3 degrees, float seconds) {
    return Play(object, seconds, [=] {
        return [=, from = object->transform.LocalRotation()](float t) {
            object->transform.SetLocalRotation(from * Quaternion::Euler(degrees * t));
        };
    });
}

Tween Tweens::Scale(Object object, Vec3 to, float seconds) {
    return ::To(object, &Transform::LocalScale, &Transform::SetLocalScale, to, seconds);
}
Tween Tweens::Scale(Object object, float to, float seconds) { return Scale(object, Vec3(to, to, to), seconds); }

Tween Tweens::PunchScale(Object object, Vec3 by, float seconds, int vibrato, float elasticity) {
    return Punched(object, &Transform::LocalScale, &Transform::SetLocalScale, by, Punch(seconds, vibrato, elasticity),
                   seconds);
}

Tween Tweens::PunchRotation(Object object, Vec3 degrees, float seconds, int vibrato, float elasticity) {
    return PlayEvenly(object, seconds, [=, punch = Punch(seconds, vibrato, elasticity)] {
        return [=, shown = Quaternion()](float t) mutable {
            // Takes its last share back and adds the new one, so that others may turn it too.
            Quaternion next = Quaternion::Euler(degrees * punch.At(t));
            object->transform.SetLocalRotation(object->transform.LocalRotation() * shown.Inverse() * next);
            shown = next;
        };
    });
}

Tween Tweens::ShakePosition(Object object, Vec2 strength, float seconds, int vibrato, float randomness, bool fadesOut) {
    return PlayEvenly(object, seconds, [=] {
        return [=, rest = object->transform.LocalPosition(), shake = Shake(seconds, vibrato, randomness, fadesOut)](
                   float t) { object->transform.SetLocalPosition(rest + Vec3(shake.At(t) * strength)); };
    });
}

Tween Tweens::ShakeRotation(Object object, float degrees, float seconds, int vibrato, float randomness, bool fadesOut) {
    return PlayEvenly(object, seconds, [=] {
        return [=, rest = object->transform.LocalRotation(), shake = Shake(seconds, vibrato, randomness, fadesOut)](
                   float t) { object->transform.SetLocalRotation(rest * Quaternion::AboutZ(degrees * shake.At(t).x)); };
    });
}
