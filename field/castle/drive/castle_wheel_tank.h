#pragma once
#include <vector>

#include "engine/draw/renderers.h"

class CastleMovement;

// The track of a castle: one belt around road wheels, which hugs the hills below each of the castle's blocks.
class CastleWheelTank : public Component {
public:
    // Set by the scene. The points are the first and the last; their children trace the ends of the belt, against the
    // clock. Those between them are made for each castle.
    std::vector<Ref<SceneObject>> points;
    Ref<SceneObject> wheelGraphic;    // a template, for each point
    Ref<SceneObject> wheelConnector;  // a bar, a unit long, for each pair of points
    Ref<SceneObject> middlePart;      // stands on the middle of each bar
    Ref<LineRenderer> trackLine, backgroundLine;
    float speed = 150, tracksSpeed = 10;  // of the belt
    float trackOffset = 0.5f;             // between the points and both runs of the belt

    Ref<CastleMovement> castleMovement;
    std::vector<Ref<SceneObject>> wheelGraphics, wheelConnectors, middleParts;
    bool active = false;
    float tracksFactor = 0;  // how far the belt has run

    // A castle with fewer than two blocks to stand on has no track.
    void Init(Ref<CastleMovement> _castleMovement);
    // Positive to the left.
    void InitUpdate(float direction);

    // After the castle has moved.
    void OnLateFrame() override;

private:
    void PlacePoints();
    void PlaceConnectors();
    void DrawBelt();
};
