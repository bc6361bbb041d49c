#pragma once
#include <vector>

#include "engine/object/component.h"
#include "player/catalogue/unit_data.h"

class Agent;
class Camera;
class ParticleSystem;

// A stage beside the world, where a unit shows its shots: as many, as wild and as large as in battle.
class UnitPreviewStage : public Component {
public:
    // Set by the scene.
    Ref<Camera> camera;
    Ref<SceneObject> actorPlace, muzzle, wall;
    Ref<SceneObject> shot;  // the template of whatever flies
    Ref<ParticleSystem> blast;

    void Play(Ref<UnitData> unitData);
    void Stop();
    // Whether the unit has fired all its shots, and begins again.
    bool HasShownAll() const { return hasShownAll; }

private:
    Routine Perform();
    Routine Fly(Ref<SceneObject> ball, Vec2 target);
    void Hit(Vec2 at);

    Ref<UnitData> unit;
    Ref<Agent> actor;
    std::vector<Ref<SceneObject>> flying;
    bool hasShownAll = false;
};
