#pragma once
#include <memory>
#include <vector>

#include "engine/math/color.h"
#include "engine/object/scene_object.h"
#include "engine/physics/layers.h"
#include "player/catalogue/wheel_data.h"

class CastleManager;
class MovementHandler;

// Drives a castle over the hills, on whatever it is equipped with. It decides each frame whether the way is free and
// how fast the castle goes on the slope; MovementHandler keeps it on the ground.
class CastleMovement : public Component {
public:
    // Between the castles, for whoever drives or is pushed.
    static constexpr float nearestGap = 10, widestGap = 40;

    // Set by the scene.
    float moveSpeed = 2;                         // units a second on flat ground, with a speed factor of 1
    Ref<SceneObject> leftEdge, rightEdge;        // of a castle that is narrower than two blocks
    Ref<SceneObject> leftPoint, rightPoint;      // where the rig stands, a unit below the castle's outer blocks
    Ref<SceneObject> leftRotator, rightRotator;  // hold the wheels and lean with the ground below them
    Ref<SceneObject> leftConnector, rightConnector;
    Ref<SceneObject> castleHolder, castleTransform;  // what sways, and the castle on it
    LayerMask groundMask = Layers::Mask({Layers::Ground});
    int rayCount = 11;
    float rayLength = 5;
    float tankDistance = 1;  // from the ground to the middle of the track

    float moveDirection = 0;  // -1 is full speed to the left, 1 to the right
    bool canMoveLeft = false, canMoveRight = false;
    float castleAngle = 0;  // away from upright

    bool active = false;
    bool isSlowed = false;
    float originalSpeed = 0;
    std::shared_ptr<const WheelData> activeWheel;
    float activeWheelPowerFactor = 0, activeWheelSpeedFactor = 0;
    float desiredClearance = 0.2f;
    std::vector<Ref<SceneObject>> wheels;       // what was built from activeWheel
    std::vector<Ref<SceneObject>> wheelPoints;  // one for each block of the ground row, from left to right
    std::vector<Vec2> tankPositions;            // where the track runs, below each of them

    // The legs take turns in two groups.
    bool canSwitch = true;
    int switchFactor = 0;

    // At level 0 the wheel has its basic values.
    void SetActiveWheel(std::shared_ptr<const WheelData> wheelData, int level);
    void ClearWheelPoints();
    // The castle begins to stand on the ground.
    void Init();
    // The rig's origin moves into the middle of the castle's item slots, about which it sways.
    void ChangePivot();
    // The machinery runs, but the castle stays.
    void ShowWheelsMoving(float direction);

    void StartSlowDown(float factor);
    void StopSlowDown();
    void FreezeWheels(Color freezeColor);
    void UnfreezeWheels();
    void DamageWheel(float wheelDamageFactor);

    bool isMoving() const { return moveDirection != 0; }
    float GetPower() const { return activeWheel ? activeWheel->powerFactor : 0; }
    Vec3 GetLeftEdgePosition() const;
    Vec3 GetRightEdgePosition() const;
    void CheckLegPosition();

    void OnFrame() override;

private:
    void InitRefs();
    Ref<SceneObject> AddUnit(Ref<SceneObject> parent, Vec3 localPosition);
    void EquipTrack();
    void EquipLegs();
    void PlaceRig();
    bool IsBlocked(const SceneObject& rotator, float side) const;
    bool IsAtTower() const;
    void RefreshWays();
    void ShowDriving(float direction, float intensity);
    void FollowGround();

    Ref<CastleManager> _castleManager;
    Ref<MovementHandler> movementHandler;
    bool hasInitedRefs = false;
};
