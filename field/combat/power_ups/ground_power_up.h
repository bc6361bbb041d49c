#pragma once
#include <vector>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "field/combat/power_ups/power_up_types.h"

class MeshRenderer;

// A glowing strip on the ground. A castle that stands on it gets a portal, which changes the castle's own shots. It
// lasts until its owner's next shot has ended.
class GroundPowerUp : public Component {
public:
    struct EdgeInfo {
        Vec2 worldPosition, upDirection;
    };

    // Set in the template.
    GroundPowerUpType type = GroundPowerUpType::Multiplication;
    Ref<MeshRenderer> spriteShape;
    float width = 20;
    float offset = 2;  // how far inside its edges a castle is looked for
    Ref<SceneObject> leftEdgePos, rightEdgePos;
    Ref<SceneObject> sign;  // at the outer end
    Vec2 signOffset{0.9f, 0};
    Ref<SceneObject> powerUpGO;  // the portal
    float pUpOffset = 2;         // between a castle and its portal
    float arrowTransparencyLerpSpeed = 6;

    EdgeInfo leftEdge, rightEdge, middlePoint;
    bool active = false;
    int castleInteractable = -1;  // whose castle stands on it: 0 the player's, 1 the enemy's
    Vec3 startEdgeSize{1, 1, 1};
    bool splineBuilt = false, firstTime = true;
    Ref<SceneObject> playerPowerUp, enemyPowerUp;
    float noisePos = 0;
    float playerShowLerp = 0, enemyShowLerp = 0;  // how far each portal is raised out of the way
    float arrowTransparency = 0, offsetFactor = 0;
    PlayingSide playingSide = PlayingSide::Player;
    bool showPowerUpSpawn = false;

    Ref<SceneObject> PlayerPortal() const { return playerPowerUp; }
    Ref<SceneObject> EnemyPortal() const { return enemyPowerUp; }

    // Lies down on the ground as it is now.
    void SpawnSpline();
    void Reveal();
    void DestroyGroundPowerUp();
    void DestroyFully();

    void SetEdgePosition();
    void CheckIfInteractingWithCastle();
    void CheckPowerUpStatus();
    void SetPowerUpPosition();

    void OnWoken() override;
    void OnFrame() override;

private:
    void ShowEnds(float scale, float seconds);
    void Fade(float from, float to);
    void Draw(const std::vector<Vec2>& points);
    void Set(const char* property, float value) const;
    bool StandsOn(PlayingSide side) const;
    void AddPortal(Ref<SceneObject>& portal);
    static void RemovePortal(Ref<SceneObject>& portal);
    void PlacePortal(PlayingSide side, const Ref<SceneObject>& portal, float height, float raised) const;
};
