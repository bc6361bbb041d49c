#pragma once
#include "engine/motion/tween.h"
#include "engine/object/scene_object.h"

// Tweens that move, turn and stretch scene objects. Their owner is the scene object.
namespace Tweens {

using Object = Ref<SceneObject>;

// Positions in the world, or in the parent's space.
Tween Move(Object object, Vec3 to, float seconds);
Tween MoveLocal(Object object, Vec3 to, float seconds);
// One axis in the parent's space; the others stay free for other tweens.
Tween MoveX(Object object, float to, float seconds);
Tween MoveY(Object object, float to, float seconds);
// In one arc, `height` above the straight way.
Tween Jump(Object object, Vec3 to, float height, float seconds);

// To a rotation in the parent's space, the shorter way round.
Tween Turn(Object object, Quaternion to, float seconds);
Tween Turn(Object object, float degrees, float seconds);
// By an angle about each axis, also several times round.
Tween Spin(Object object, Vec3 degrees, float seconds);

Tween Scale(Object object, Vec3 to, float seconds);
Tween Scale(Object object, float to, float seconds);

// A blow that the object swings back from; see swing.h. If one is killed, the object stays
// where the blow has brought it.
Tween PunchScale(Object object, Vec3 by, float seconds, int vibrato = 10, float elasticity = 1);
// Several at once add up, and a turn that is added meanwhile stays.
Tween PunchRotation(Object object, Vec3 degrees, float seconds, int vibrato = 10, float elasticity = 1);

Tween ShakePosition(Object object, Vec2 strength, float seconds, int vibrato = 10, float randomness = 90,
                    bool fadesOut = true);
// About z.
Tween ShakeRotation(Object object, float degrees, float seconds, int vibrato = 10, float randomness = 90,
                    bool fadesOut = true);

}  // namespace Tweens
