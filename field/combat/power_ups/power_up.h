#pragma once
#include <vector>

#include "engine/object/component.h"

class Label;

// A gate that splits the projectiles which fly through it, or swallows them. Its number says how many more.
class PowerUp : public Component {
public:
    // Set in the template.
    int amount = 1;                    // below 0 it swallows
    bool isDoubleMultipliers = false;  // one of several gates of a power-up
    bool isPermanent = false;
    Ref<SceneObject> portalHolder;  // pulses when something passes
    Ref<Label> amountText;

    std::vector<Ref<SceneObject>> poweredUp;  // have passed it already
    Vec3 startScale{1, 1, 1};

    // Above 0: one becomes two. Below 0: it is swallowed. Each counts once.
    int CheckPowerUp(Ref<SceneObject> projectile);
    void AddAsPoweredUp(Ref<SceneObject> projectile) { poweredUp.push_back(projectile); }
    void Refresh();
    void DestroyObject();

    void OnStarted() override;

private:
    void Pulse();
    void Leave();
};
