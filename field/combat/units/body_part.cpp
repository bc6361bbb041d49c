#include "field/combat/units/body_part.h"

#include "engine/draw/renderer.h"
#include "engine/physics/rigid_body.h"

void BodyPart::OnStarted() {
    DestroyAfter(Object(), 5);
    if (auto collider = Get<Collider>()) collider->touched.Add(this, &BodyPart::Land);
}

void BodyPart::Land(const Collider::Contact& /*contact*/) {
    if (Object()->Parent()) Object()->SetParent(nullptr);
    if (auto body = Get<RigidBody>()) body->SetDrag(10, 10);
    if (!disabledTrail) After(5, [this] { DisableTrail(); });
    disabledTrail = true;
    if (!Get<SortingGroup>()) Object()->Add<SortingGroup>()->order = 20;
}

void BodyPart::DisableTrail() {
    if (trail) trail->SetActive(false);
}
