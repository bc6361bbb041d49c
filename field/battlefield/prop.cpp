/*
 * Destroys a prop when its ground probe finds nothing, or flings it up and away from a hit and
 * destroys it eight seconds later.
 */
#include "field/battlefield/prop.h"

#include "engine/base/log.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"

void Prop::DestoryIfNotTouchingGround() {
    Log::Info(Object()->name);
    if (!Physics::InCircle(Place().Position().XY() + groundProbeOffset, groundProbeRadius, groundMask))
        Destroy(Ref<SceneObject>(Object()));
}

void PropBlastOff::Init(Vec2 projectileHitPos) {
    if (inited) return;
    inited = true;
    Object()->SetParent(nullptr);
    if (auto collider = Get<Collider>()) collider->SetEnabled(false);
    auto body = Object()->Add<RigidBody>();
    body->SetGravityScale(2);
    // A hit at x 5 on a prop at x 3 gives side -1; with speed 20 the velocity is (-5, 20).
    float side = projectileHitPos.x > Place().Position().x ? -1 : 1;
    auto speed = float(Random::ForTheEye().Range(15, 30));
    body->SetVelocity({side * 0.25f * speed, speed});
    body->Twist(-side * 3);
    After(8, [this] { DestroyAfter(); });
}
