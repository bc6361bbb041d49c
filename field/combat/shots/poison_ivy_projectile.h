#pragma once
#include "engine/draw/renderers.h"

// A vine that grows along a castle, draws its ends together, and withers.
class PoisonIvyProjectile : public Component {
public:
    // Set in the template.
    Ref<SceneObject> PointA, PointB;
    float targetWavelength = 2, amplitude = 0.5f;
    int pointsPerWave = 20;
    float phase = 0, phaseSpeed = 2;

    float lineWidth = 0.1f;
    Ref<LineRenderer> lr;
    bool active = true;
    Vec2 cachedStartPos, cachedEndPos;
    bool movingCloser = false, ended = false, readyToDestroy = false;

    void InitProjectile(Vec2 startPos, Vec2 endPos, float moveTime);

    void OnWoken() override;
    void OnFrame() override;

private:
    void MoveCloseTogether();
    void Ended();
    void Draw(Vec2 a, Vec2 b);
};
