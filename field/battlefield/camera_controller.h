#pragma once
#include <optional>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/draw/camera.h"
#include "engine/motion/tween.h"

class BoxCollider;
class Canvas;
class CanvasGroup;
class CastleManager;
class UiRect;

// Frames what matters now: a castle, both, a unit that aims, a flying shot. It moves two virtual cameras, of which the
// active one is what the player sees through.
//
// Sizes are half the height of the view, in units. Whatever asks for a frame ends the one before.
class CameraController : public MonoSingleton<CameraController> {
public:
    // Set by the scene.
    Ref<Camera> mainCamera;
    Ref<VirtualCamera> targetCamera;                                       // for playing
    Ref<VirtualCamera> fullScreenCamera;                                   // always holds both castles
    float padding = 1, yOffset = 0.5f;                                     // added to the frame of every castle
    Ref<SceneObject> startTest, targetTest;                                // mark the range of a flight
    float maxPlayerAimingDistance = 4, maxPlayerAimingDistanceSniper = 8;  // the view grows by this at full draw
    float maxPlayerAimingOffset = 4;                                       // and leans as far towards the enemy
    std::vector<Ref<CanvasGroup>> toDisableOnFullscreen;
    Ref<SceneObject> magnifyingGlass;
    Ref<UiRect> safeArea, safeAreaCards, safeAreaUtilities;  // of the screen, free of panels
    Ref<Canvas> m_canvas;                                    // that these lie on
    Ref<Camera> menuUnitCamera;                              // shows one unit in a panel

    // Where the gameplay camera is going, and in about how many seconds.
    Vec3 targetPosition;
    float targetSize = 5;
    float moveSpeed = 0.1f;
    Vec3 moveSpeedRef;
    float ortoSizeRef = 0;

    // While the player draws an aim, and while a shot flies.
    bool isPlayerAiming = false;
    bool followProjectile = false;
    bool firstTimeProjectile = true;
    Vec3 projectileFollowPos;
    float tempOrtoSize = 0;
    float startXPos = 0, startOrtoSize = 0;
    float targetBound = 0;  // where the flight counts as arrived
    Ref<CastleManager> tempTargetCastle;

    bool fuulScreenCam = false;
    bool magnifyGlassOnRight = false;  // the glass has moved to the other side

    // Frames. With a speed of 0 the camera is there at once.
    void CastlePosition(Ref<CastleManager> castle, float speed, float customPadding = 0, float customYOffset = 0,
                        float customXOffset = 0, bool instant = false);
    void ShowBothCastles();
    void SetCustomCameraData(Vec3 position, float ortoSize, float speed, bool isPlayer = false);
    // With the middle at this share of the screen's width, so large that it fits into the narrower side.
    void CastlePositionScreenX(Ref<CastleManager> castle, float speed, float screenX, float customPadding = 0,
                               float customYOffset = 0, bool instant = false);
    void CastleUnitsPositionScreenX(Ref<CastleManager> castle, float speed, float screenX, float customPadding = 0,
                                    float customYOffset = 0, bool instant = false);

    // A shot leaves for this castle, whose near edge is given.
    void TriggerShoot(float bound, Ref<CastleManager> targetCastle);
    // The x of the shot that is nearest to its target.
    std::optional<float> GetClosestProjectile() const;

    void EnableFullScreenCamera();
    void EnableFullScreenCameraIOS();
    void DisableFullScreenCamera();
    void DisableFullScreenCameraIOS();
    void ToggleFullScreenCamera(bool toggle);

    // Shows the aim under the finger; it jumps to the side where the finger is not.
    void TriggerMagnifyGlass(bool trigger);
    void SetMagnifyGlassSide(bool aimOnLeft, Vec2 aimScreenPos);
    bool IsTouchOverMagnifyGlass(Vec2 screenPos) const;

    void SetActiveGameplayCamera();
    static float GetOrthoSize(Ref<VirtualCamera> camera) { return camera ? camera->size : 5; }
    static void SetOrthoSize(Ref<VirtualCamera> camera, float size) {
        if (camera) camera->size = size;
    }

    // Lets a part of the world fill an area of the screen that no panel covers.
    static Rect GetScreenRect(Ref<UiRect> rect, Ref<Canvas> canvas);
    void FrameColliderInRect(Ref<UiRect> safeAreaRect, Ref<BoxCollider> collider, Vec2 paddingPixels = {},
                             float paddingPercent = 0, Vec2 nudgePixels = {}, bool snapToTarget = false);
    void FrameWorldBoundsInRect(Ref<UiRect> safeAreaRect, Vec2 leftRightWorldSpaceXBounds,
                                Vec2 bottomTopWorldSpaceYBounds, Vec2 paddingPixels = {}, float paddingPercent = 0,
                                Vec2 nudgePixels = {}, bool snapToTarget = false);
    void FitCamera(Ref<CastleManager> castle, bool isCards, bool isUtilities);
    Ref<UiRect> GetSafeArea() const { return safeArea; }
    Ref<UiRect> GetSafeAreaCards() const { return safeAreaCards; }
    Ref<UiRect> GetSafeAreaUtilities() const { return safeAreaUtilities; }

    void ToggleMenuUnitCamera(bool toggle);
    void ToggleMenuUnitCameraSize(bool isTraining);

    static constexpr const char* FramePosTweenId = "FrameCamera_Position";
    static constexpr const char* FrameSizeTweenId = "FrameCamera_Size";

    void OnLateFrame() override;

protected:
    void OnInitialized() override;

private:
    struct Layout {
        Vec2 anchorMin, anchorMax, pivot, position;
    };
    // What is to be seen in a window of any shape.
    struct Goal {
        Rect box;
        float padding;
        Vec2 offset;
        float screenX = 0.5f;  // the share of the screen's width at which its middle lies
    };
    struct BesidePanel {
        Ref<UiRect> area;
        Ref<BoxCollider> shown;
        Vec2 paddingPixels;
        float paddingPercent = 0;
        Vec2 nudgePixels;
    };

    float Aspect() const;
    void StopFollowing();
    void JumpToTarget();
    void EaseTo(Vec3 position, float size, float seconds);
    void Frame(const Goal& newGoal, float speed, bool instant);
    void FitGoal();
    // None while a castle has no markers yet.
    static std::optional<Rect> BoxOfBothCastles();

    void FollowTarget();
    void FollowShot();
    void UpdateFullScreenCamera();

    void FrameBesidePanel(bool snapToTarget);
    float FittingSize(Rect screenArea, Vec2 world, Vec2 paddingPixels, float paddingPercent) const;
    Vec3 FittingPosition(Rect screenArea, Vec2 centre, float size, Vec2 nudgePixels) const;

    std::optional<Goal> goal;  // none where a size of its own was asked for
    BesidePanel besidePanel;
    Vec2 framedScreen;  // for which both were reckoned
    Tween positionTween, sizeTween;
    std::optional<Layout> glassLayout;  // as the scene has made it
};
