#pragma once
#include <array>
#include <memory>
#include <optional>

#include "core/global_events.h"
#include "core/mono_singleton.h"
#include "engine/motion/tween.h"

class CastleManager;
class CastleMovement;
class LineRenderer;
class Material;
class Slider;
class SoundSource;

// Lets the player drive the castle before a shot, as far as the tank lasts. Every drive ends with a new start of the
// player's turn.
class CastleMoveControls : public MonoSingleton<CastleMoveControls> {
public:
    // How the player's castle moves, for the eye: the side, and the share of full speed with its sign.
    static inline Event<PlayingSide, float> OnCastleMoveStartedVisual;
    static inline Event<PlayingSide> OnCastleMoveStoppedVisual;
    static inline Event<PlayingSide, float> OnCastleMoveTickVisual;

    // Set by the scene.
    Ref<SceneObject> movementsScreen;
    Ref<CastleMovement> castleMovement;
    Ref<Slider> fuelSlider;
    Ref<SceneObject> leftButton, rightButton;
    Ref<SceneObject> outOfFuelScreen;
    Ref<SceneObject> whyToDrive;  // a few words, as long as driving is taught
    Ref<SoundSource> moveSound;
    std::shared_ptr<Material> tooCloseMaterial;
    std::array<Ref<SceneObject>, 2> leftRightPoint;  // ends of the line that warns of the other castle
    Ref<LineRenderer> tooCloseLine;
    Ref<SceneObject> tooCloseText;
    float fuelSpendSpeed = 0.2f;  // of the tank, in a second

    float targetMoveDirection = 0;  // what the player asks for: -1, 0 or 1
    float moveDirectionFactor = 0;  // what the castle does; it follows within half a second
    bool canMove = false;
    float fuelAmount = 1;
    float fuelSpendFactor = 1;
    bool isMoving = false;

    void MoveLeft();
    void MoveRight();
    void StopMoving();
    void TriggerCanMove(bool trigger);
    void EnableDisableSound(bool enable);
    void Refuel();
    void ResetMoveCount() { _playerMoveCount = 0; }
    int PlayerMoveCount() const { return _playerMoveCount; }
    void ShowTutorial();
    void HideTooClose();  // its line would cross the dots of an aim
    void SetFuelFactor(float factor, int level);
    PlayingSide GetPlayingSideSafe() const;

    static constexpr float MoveSwayTickInterval = 0.15f;

    void OnStarted() override;
    void OnFrame() override;

protected:
    void OnInitialized() override {}

private:
    Ref<CastleManager> OwnCastle() const;
    std::optional<float> Gap() const;
    void TriggerMove(float direction);
    void EndLesson();
    void EndVainLesson();
    void Ramp();
    void ComeToRest();
    void Drive();
    void CheckIfCanMove();
    void Refuse(float direction);
    void TellMovement();
    void PlaySound();

    void PlaceTooClose();
    void ShowTooClose();
    void FadeTooClose(float opacity, float seconds);
    void SetTooCloseOpacity(float opacity);

    int _playerMoveCount = 0;
    bool isDriveOn = false;  // until the castle has come to rest
    bool previousIsMoving = false;
    float moveSwayTickTimer = 0;
    bool isTooCloseShown = false;
    float tooCloseOpacity = 0;
    Tween tooCloseFade;
};
