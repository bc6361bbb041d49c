#pragma once
#include <array>

#include "engine/math/quaternion.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class AgentBodyPartsRefHolder;
class UnitAngler;

// A unit that is beside itself with joy: it hops, and throws its weapon up and catches it again.
class UnitCheerJuice : public Component {
public:
    Ref<AgentBodyPartsRefHolder> bodyParts;
    bool applyInLateUpdate = true;
    float loopDuration = 0.55f, loopDurationOneTime = 0.3f, loopDurationCheerTime = 0.6f;
    // Phases of a cycle, from 0 to 1.
    float jumpPeakTime = 0.46f, releaseTime = 0.56f, armsLag = 0.08f, armsReturnTime = 0.22f;
    float jumpHeight = 0.18f, jumpSquash = 0.06f;
    bool startWithWeapon = true;
    float weaponThrowApexHeight = 0.7f, weaponThrowRange = 0, weaponThrowGravity = 18;
    // The direction of the throw, and offsets measured along it (y) and to its side (x).
    Vec2 armsThrowDirectionLocal{0, 1};
    Vec2 groundedArmsOffsetLocal{0, -0.06f}, armsUpBehindOffsetLocal{-0.1f, 0.16f};
    Vec2 leftHandLocalOffset{-0.04f, 0.02f}, rightHandLocalOffset{0.04f, 0.02f};
    float handRotationDegrees = 18;
    float smoothTime = 0.06f;
    float headBopHeight = 0.035f, headBopRotationDegrees = 3, headBopSpeed = 1, headBopInAirBoost = 0.6f;
    float legInAirInwardX = 0.025f, legInAirInwardY = 0.01f, legInAirInwardAngleDegrees = 6;

    void StartCheer();
    void PlayerCheerOneShoot();
    void StopCheer();
    bool IsPlaying() const { return isPlaying; }
    void FindBones();
    void CacheBasePose();

    void OnWoken() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    static constexpr int LateFrameOrder = 4;
    void OnLateFrame() override;

private:
    // One part that moves about its place at rest.
    struct Joint {
        Ref<SceneObject> part;
        Vec3 position, velocity;
        Quaternion rotation;
        Vec4 turning;

        void Rest(Ref<SceneObject> newPart);
        void Forget();
        void Snap() const;
        void Follow(Vec3 offset, float degrees, float time);
    };
    enum Part { Weapon, HandL, HandR, Head, LegL, LegR, PartCount };

    void Begin(bool once);
    void Apply();
    void ReturnToBase();
    void ResetToBaseImmediate();
    void ForgetVelocities();
    void Hop(float height);
    void MoveArms(float phase);
    void Throw();
    void Fly();
    Vec3 InThrowFrame(Vec2 offset) const;

    bool isPlaying = false, isOneShot = false;
    float t = 0, previousPhase = 0;
    bool hasWeapon = true, weaponInFlight = false;
    float weaponFlightT = 0, weaponFlightDuration = 0, weaponThrowVUp = 0, weaponThrowVSide = 0;
    Vec3 weaponThrowOrigin;
    Vec3 rootPosition, rootScale{1, 1, 1}, rootVelocity, rootScaling;
    std::array<Joint, PartCount> joints;
    Ref<UnitAngler> angler;
};
