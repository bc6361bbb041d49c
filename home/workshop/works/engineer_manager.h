#pragma once
#include "engine/base/date_time.h"
#include "engine/math/vector.h"
#include "engine/motion/tween.h"
#include "engine/object/scene_object.h"

class Animator;
class Label;

// An engineer beside the castle. Those who have nothing to do stroll about; those with a job hop up to it and hammer.
class EngineerManager : public Component {
public:
    // Set by the template.
    Ref<SceneObject> graphicsHolder;  // child i + 1 is the look of engineer i
    Ref<SceneObject> scaler;          // turns the figure to the left or to the right
    Ref<Animator> anim;
    float moveSpeed = 3;
    float jumpDuration = 0.6f, jumpHeight = 4;
    Ref<SceneObject> timerGO;
    Ref<Label> timeLeft;

    int index = 0;
    Vec2 targetPosition;

    void Init(int engineerIndex);
    void SetBounds(Vec2 bounds) { xBounds = bounds; }
    // At the cell with this place in the world.
    void SetBuilding(bool trigger, Vec3 position, bool firstTime);
    // While the castle rolls to a new arena.
    void SetWalkInPlace(bool walk);
    void SetHoldAtBorder(bool hold, float borderX);
    bool IsBuilding() const { return building; }
    void SetTargetMoveFactor();
    void DetectClick();

    void OnFrame() override;
    void OnDestroyed() override { jump.Kill(); }

private:
    float Ground() const;
    void Wander();
    bool SetTargetPosition();
    void Move();
    void Animate();
    void Face(float x);
    void SetTimeText();
    void StartJumpUp(Vec2 to);
    void StartFallDown(Vec2 to);
    void Land(Vec2 at);

    Vec2 xBounds, lerpPosition, targetBuildingPos;
    float moveFactor = 0, targetMoveFactor = 1;
    bool isJumping = false, walkInPlace = false, holdAtBorder = false, building = false;
    DateTime endTime;
    Tween jump;
};
