#pragma once
#include <vector>

#include "core/mono_singleton.h"
#include "engine/draw/renderers.h"
#include "engine/input/input.h"
#include "engine/object/routine.h"
#include "field/battle/unit_destruction_testing_grounds_runtime.h"
#include "field/combat/volley.h"

class Agent;
class CanvasGroup;
class Label;
class UiRect;
struct HelperItemSO;

// The player's slingshot, and the place where every shot begins, whoever aimed it.
//
// While a unit is armed, a finger on its button or beside all buttons pulls: away from where the shot shall go. Dots
// show the way that the projectile will really take, a cone how far it may stray, two labels angle and power. Letting
// go fires.
class ProjectileController : public MonoSingleton<ProjectileController> {
public:
    // Set by the scene.
    std::vector<Ref<SceneObject>> points;           // the dots; each shows its picture on its first child
    Vec2 minMaxDistance{Touch::SlipDistance, 300};  // of a pull on the reference screen: below it nothing is fired
    Vec2 minMaxPointsDistance{0.2f, 1};             // between two dots, at no power and at full power
    Ref<SceneObject> powerAngleIndicator;
    Ref<Label> powerText, angleText;
    Ref<UiRect> pointerStartPos, pointerFollower;
    Ref<CanvasGroup> pointerFollowHolder;
    Ref<SceneObject> tutorialAimDirection, tutorialAimPointer;
    Ref<SceneObject> tutorialAimFill;  // of the arrow: as long as the pull is strong
    Ref<LineRenderer> upTrajectoryLine, downTrajectoryLine;
    Ref<MeshRenderer> backgroundTrajectory;
    Color coneColor{1, 1, 1, 0.35f};
    bool freeFireTestingMode = false;
    std::shared_ptr<Material> adrenalinBuffProjectileMaterial, damageBuffProjectileMaterial,
        explosionBuffProjectileMaterial;

    Ref<SceneObject> cockroach, poisonIvy, laserManLaser, directLaser;  // templates of what some shots release

    float simulationDeltaTime = 0.02f;
    float tutorialTargetAngle = 12.5f;
    float danceAngleMaxOffset = 50;
    float danceAngleChangeSpeed = 150;
    float dancePowerMaxOffset = 0.3f;
    float dancePowerChangeSpeed = 50;
    Vec2 danceRetargetInterval{0.08f, 0.2f};

    bool canFire = false;
    Ref<Agent> tempAgent;  // the armed unit, or the one that has just fired
    std::shared_ptr<ProjectileData> projectileData;
    Vec3 firingPosition;
    bool isTouching = false;
    Vec2 startPos, currPos;  // on the screen
    Vec2 worldStartPos;
    Vec2 shootDir;
    float shootFactor = 0;  // of the full pull
    float shootForce = 0;
    bool enoughForceToFire = false;
    bool magnifyGlassSideChecked = false;
    float timeAiming = 0;
    std::vector<Ref<SceneObject>> shadowShotPoints;  // the way of the last shot
    bool savedShadowPoints = false;
    bool isTutorial = false, forceAimTutorial = false;
    int tempTutorialStep = 0;
    bool shouldShowTutorialAimDirection = false;
    std::vector<Ref<SpriteRenderer>> tutorialAimDirectionSprites;
    bool isMovingTutorial = false;

    // Arms the unit, or takes the aim away.
    void TriggerCanFire(bool trigger, Ref<Agent> agent = nullptr, bool isTutorial = false,
                        bool forceAimTutorial = false);
    // Fires the present aim, if it is strong enough.
    bool PlayerShoot();
    void StopAimingFail();
    bool IsFreeFireTestingActive() const {
        return freeFireTestingMode || UnitDestructionTestingGroundsRuntime::IsActive;
    }

    // Launches a shot: controller->Start(controller->InstantiateProj(shot)).
    Routine InstantiateProj(Shot shot);
    // The same for the helpers on the castles. It leaves the muzzle where that is by then.
    Routine InstantiateProjHelper(Shot shot, Ref<SceneObject> muzzle, std::shared_ptr<HelperItemSO> helperItemSO);

    // Where a projectile is after this time, by the rule that the physics world follows.
    Vec2 PredictPosition(Vec2 start, Vec2 velocity, Vec2 gravity, float linearDrag, float totalTime) const;
    Vec2 IntegrateWithDrag(Vec2 start, Vec2 velocity, Vec2 gravity, float linearDrag, float totalTime) const;

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    void RememberEarlyPull();
    void HandleTouchInput();
    void HandleTouchBegan(Vec2 touch, Ref<UiRect> button = nullptr);
    void HandleTouchMoved(Vec2 touch);
    void GiveUpPull();
    static void AllowDriving();
    void ApplyDancingDrift(Vec2& direction, float& force, float& angleDeg);
    void ShowAim(float angle);
    void ShowTutorialAim(float angle);
    void ShakeTutorialAim();
    bool IsOnTutorialTarget(float angle) const;
    void TellPulling(bool isPulling);
    void ShowUnitChoice(bool isShown) const;

    void TriggerPoints(bool trigger);
    void TriggerShadowPoints(bool trigger);
    void SaveShadowPointsPosition();
    void UpdateTrajectory(float aimDistanceFactor);
    void ShowCone(Vec2 velocity, float timeStep);
    Vec2 Predict(Vec2 velocity, float time) const;

    void Launch();
    Routine ReEnableFreeFire(Ref<Agent> agent);

    std::optional<Vec2> earlyPull;  // where it began
    Ref<UiRect> heldButton;         // the chosen unit's, until the pull has left it
    float _danceAngleOffset = 0, _danceAngleTarget = 0;
    float _dancePowerOffset = 0, _dancePowerTarget = 0;
    double _nextDanceRetargetTime = 0;
};
