#pragma once
#include <vector>

#include "engine/math/curve.h"
#include "engine/terrain/spline_shape.h"
#include "field/battlefield/map_data.h"

// Makes ground after a curve: the line of its surface, the earth below it, and the places of both castles on it.
class CurveTweaker : public Component {
public:
    // Where the line begins: at its object, half its length before it, or its whole length.
    enum HorizontalAlign { Left, Center, Right };

    HorizontalAlign align = Center;
    Curve heightCurve = Curve::EaseInOut(0, 0, 1, 1);  // over the length, from 0 to 1
    float amplitude = 5;
    float pointSpacing = 1;  // at most
    float totalLength = 30;
    float targetLength = 30;  // to which the line is stretched
    bool autoSmooth = true;
    float tangentScale = 0.5f;  // how round the line runs through its points
    Ref<SplineShape> groundController;
    float groundDepth = 15;  // below the lowest point of the line
    bool roundGroundCorners = true;
    float minDistanceFromStart = 5;                        // of the player's castle, which stands in the first half
    float minCastleDistance = 10, maxCastleDistance = 50;  // from the player's to the enemy's
    std::vector<Vec3> castleSpawnPositions;                // the player's, then the enemy's
    float powerUpVerticalOffset = 3;
    Ref<MapData> mapData;            // is told the places; may be missing
    Ref<SplineShape> topController;  // the line; the one on the same object when unset

    void BuildSpline();
    void BuildTopSpline();
    void BuildGroundSpline();
    void StretchSpline();
    // After something else has changed the line.
    void RefreshTerrain();
    // Chooses the places on the line.
    virtual void GenerateTerrain();
    float GetHighestPointOnTerrain() const;  // in the world
    static void SmoothSpline(Spline& spline, float scale);

    void OnWoken() override;
    void OnStarted() override;

protected:
    // False where the line has no room for both castles.
    bool ChoosePlaces();

private:
    float StartOf(float length) const;
    void StretchTop();
    void SyncToMapData(Vec3 player, Vec3 enemy, Vec3 powerUp, Vec3 upperPowerUp);
    // The points of the line between two places along it.
    std::vector<Vec3> PointsWithin(float from, float to) const;
};
