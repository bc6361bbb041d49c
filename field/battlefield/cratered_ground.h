#pragma once
#include <vector>

#include "engine/draw/renderers.h"
#include "engine/terrain/spline_shape.h"

class DecalSpawner;

// Ground whose line has one point for each whole x, and which shots dig craters into. Below the line lies the body of
// earth: its points follow 0.25 lower, and it hangs 30 deep at both ends.
//
// Whoever hits the ground finds this on the parent of the collider that was hit.
class CrateredGround : public Component {
public:
    // Set by the scene.
    Ref<SplineShape> spriteShape;        // the ground line
    Ref<SplineShape> bottomSpriteShape;  // the earth below it
    int minX = -20, maxX = 20;
    float handleScale = 0.5f;  // how round the line runs through its points
    int seed = 1234;
    bool useRandomSeed = true;  // until the first generation
    float propClearRadius = 2.5f;
    float craterRadius = 2, craterDepth = 2;
    float minYClamp = -20;  // no shot digs deeper
    std::vector<Ref<SceneObject>> explosionDecals;
    Ref<SceneObject> explosionDecalsHolder;
    Ref<MeshRenderer> craterWalls;  // the earth that is seen behind a crater; may be missing
    Ref<DecalSpawner> cracks;       // may be missing

    float highestY = 0, lowestY = 0;  // of the last generation

    // A shot lands. The crater is always of the same size; the radius is that of the scorch mark.
    void ProjectileTerrainHit(Vec2 pos, float projectileExplosionRadius);

    // Where it bears walls it only cracks.
    void Crack(Vec2 pos);
    void BlastOffProps(Vec2 pos);
    void ProjectileHit(float xPosition, float projectileExplosionRadius);
    void SpawnRandomExplosionDecal(Vec2 pos, float explosionRadius);
    void RecomputeTangentsFromCurrent();
    // After the line has changed.
    void Refresh();

    // A crater has changed the line: what lies on it, such as a ground power-up, fits itself anew.
    Event<> reshaped;

protected:
    // False, with an error in the log, when there is nothing to build the ground with.
    bool BeginGeneration();
    void AddPoint(float y);
    void FinishGeneration();

    // The body below the line.
    virtual void ShapeEarth();
    virtual Vec2 DecalOffset() const { return {}; }
    virtual void OnCrater() {}
    Vec2 Offset() const;  // from the points of the line to the world

private:
    void ShowCraterWalls();

    std::vector<Vec2> uncut;  // the line as it was before the first crater
};
