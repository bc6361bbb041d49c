#pragma once
#include "engine/math/quaternion.h"
#include "engine/object/scene_object.h"
#include "engine/physics/physics.h"

class CastleMovement;

// Keeps a castle on the ground: it rests on two contacts, leans with the hill under them, and puts the wheels down
// wherever the ground is.
class MovementHandler : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> wheelLeft, wheelRight;
    Ref<SceneObject> leftWheelGraphicsHolder, rightWheelGraphicsHolder;
    float rayDistance = 40;  // castles come down from high above
    LayerMask groundMask = Layers::Mask({Layers::Ground});

    float desiredClearance = 0.2f;
    float moveDirection = 0;  // units a second
    bool active = false;

    void Init();
    void SetMoveDirection(float speed) { moveDirection = speed; }

    // Whether the ground lets it drive to this side, -1 or 1.
    bool IsPassable(float side) const;

    // What a fan of rays finds first, from the left through straight down to the right. The arc is in degrees.
    static std::optional<Physics::Hit> NearestGround(Vec2 from, int rayCount, float length, LayerMask ground,
                                                     float arc = 180);

    void OnStarted() override {
        if (!active) ReadContacts();
    }
    // After CastleMovement has said how fast.
    void OnFrame() override;

private:
    // The ground below a contact.
    struct Footing {
        Vec2 point, normal;
        float slope = 0;  // in degrees away from level
    };
    // Below both, and how it lets the castle lean, in degrees.
    struct Ground {
        Footing left, right;
        float lean = 0;
    };

    void ReadContacts();
    std::optional<Footing> Feel(Vec2 contact) const;
    std::optional<Ground> FeelLeaning(float lean) const;
    std::optional<Ground> FindRest() const;
    bool LeadsAway(float side) const;
    bool IsDug(Vec2 place) const;
    void Align();
    void Settle(Ref<SceneObject> contact, Ref<SceneObject> graphicsHolder, Vec4& turning) const;

    Ref<CastleMovement> castleMovement;
    Vec2 leftLocal, rightLocal, midLocal;
    float baseLocalAngleDeg = 0, baselineLen = 0;
    Ground ground;
    Vec2 lastStep;  // on to it
    Vec4 leftWheelRot, rightWheelRot;
};
