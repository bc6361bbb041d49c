#pragma once
#include <vector>

#include "field/battlefield/curve_tweaker.h"

// Draws the curve for the ground beside it from a seed. Seeds of good ground can be kept, and come up again.
class ProceduralTerrainGeneration : public Component {
public:
    int seed = 0;
    int octaves = 4;  // finer and finer waves
    float baseFrequency = 1, baseAmplitude = 1;
    float persistence = 0.5f, lacunarity = 2;  // how much lower and denser each wave is than the one before
    int keyFrames = 32;
    int maxSeedAttempts = 30;
    float eps = 0.001f;  // closer edges touch
    bool useSavedSeeds = false, shouldBeSavingSeeds = false;
    bool sequentialPick = false;  // kept seeds come up in their order
    int currentSeedIndex = -1;    // among the kept ones
    std::vector<int> savedSeeds;

    // Tries seeds until the outline of the earth doesn't cross itself.
    void Generate();
    // Of the ground that is seen.
    void DropCurrentSeed();

    Curve BuildNoiseCurve() const;
    double FractalPerlin(double x) const;
    static bool GroundPolygonSelfIntersects(const Spline& outline, float eps);

private:
    void ChooseSeed();
};
