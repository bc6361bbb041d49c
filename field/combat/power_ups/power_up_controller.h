#pragma once
#include <vector>

#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/physics/layers.h"
#include "field/combat/power_ups/power_up_types.h"

class Label;

// Moves a power-up up and down between the castles, wherever these and the ground may be, and lets it fly off when it
// is used up. It stands still while lasers shoot.
class PowerUpController : public Component {
public:
    // Set in the template.
    float frequency = 0.25f;  // of the movement: 1 takes a second from one end to the other
    LayerMask layerMask = Layers::Mask({Layers::Ground});
    std::vector<Ref<SceneObject>> multiplePowerUps;                             // its gates, if it has several
    std::vector<Ref<SceneObject>> botTargetTransform, botAvoidTargetTransform;  // for bots: what to hit and to miss
    Ref<Label> explanationText;
    std::vector<Ref<SceneObject>> toDisableOnDestroy;  // doesn't fly off with it

    float increment = 0;     // the clock of the movement
    float canStartTime = 0;  // seconds since it came; it moves from the third on
    Vec2 startPosition;      // where it will begin to move
    PowerUpMovementType movementType = PowerUpMovementType::Linear;
    float jitterSeed = 0;
    int laserPauseCount = 0;
    bool destroyed = false;
    float targetOffset = 0, offsetFactor = 0;  // it flies in from above, and off again

    static constexpr float MinYOffset = 1.5f, TravelDistance = 12.5f;

    PowerUpMovementType MovementType() const { return movementType; }
    void Init() { Init(PickRandomMovementType()); }
    void Init(PowerUpMovementType overrideType);
    static PowerUpMovementType PickRandomMovementType();

    // The height within the band, from 0 to 1, at a time of the clock.
    float EvaluateMovement(float raw) const;
    // What can be foreseen of it.
    static float EvaluateMovementStatic(float raw, PowerUpMovementType type);

    void DestroyPowerUp();
    void DestroySpecificPowerUp(Ref<SceneObject> gate);
    void PauseMovement() { ++laserPauseCount; }
    void UnpauseMovement() { laserPauseCount = laserPauseCount > 0 ? laserPauseCount - 1 : 0; }

    void OnFrame() override;

private:
    void Explain();
    float EvaluateJittery(float raw) const;
    Vec2 PlaceInBand() const;
    static float GetXPos();
    float GetRawGroundY(float x) const;
    float GetClampedMinY(float x) const;

    bool isInited = false;
};
