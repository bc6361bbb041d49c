#pragma once
#include <vector>

#include "engine/object/component.h"

class ParticleSystem;
class UnitAnimationManager;

// What soldiers do between two battles: two throw a toy duck to each other, high over the
// heads of the others, until all of them cheer.
class DuckGame : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> duck;
    Ref<UnitAnimationManager> first, second;  // who throw
    std::vector<Ref<UnitAnimationManager>> everybody;
    Ref<ParticleSystem> confetti;
    int throws = 4;

    void OnStarted() override { Start(Play()); }

private:
    Routine Play();
    Routine Throw(Ref<UnitAnimationManager> from, Ref<UnitAnimationManager> to);
};
