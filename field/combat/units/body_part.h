#pragma once
#include "engine/physics/collider.h"

// A flying piece of a unit that has burst. It comes to rest where it lands, and is gone after 5 seconds.
class BodyPart : public Component {
public:
    Ref<SceneObject> trail;  // of blood

    void OnStarted() override;

private:
    void Land(const Collider::Contact& contact);
    void DisableTrail();

    bool disabledTrail = false;
};
