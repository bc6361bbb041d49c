#include "field/castle/drive/castle_move_controls.h"

#include <cmath>

#include "core/sound_players/sound_controller.h"
#include "engine/draw/renderers.h"
#include "engine/math/numbers.h"
#include "engine/object/show.h"
#include "engine/sound/sound_source.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_movement.h"
#include "field/combat/projectile_controller.h"
#include "player/lessons/tutorial_controller.h"

namespace {

constexpr float RampSpeed = 2;  // from rest to full speed in half a second
constexpr float LookAhead = 5;
constexpr float WarningSeconds = 2;

Ref<CastleManager> EnemyCastle() {
    auto battle = BattleController::Instance();
    return battle ? battle->castles[1] : nullptr;
}

}  // namespace

void CastleMoveControls::OnStarted() {
    if (fuelSlider) fuelSlider->SetQuietly(fuelAmount);
    SetTooCloseOpacity(0);
}

void CastleMoveControls::MoveLeft() { TriggerMove(-1); }
void CastleMoveControls::MoveRight() { TriggerMove(1); }

void CastleMoveControls::TriggerMove(float direction) {
    if (fuelAmount <= 0) return;
    EndLesson();
    targetMoveDirection = direction;
    isDriveOn = true;
    ++_playerMoveCount;
    if (auto battle = BattleController::Instance()) battle->HidePlayerCastle();
}

// The castle still rolls on for a moment.
void CastleMoveControls::StopMoving() {
    EnableDisableSound(false);
    targetMoveDirection = 0;
    if (castleMovement) castleMovement->moveDirection = 0;
    if (!isMoving) return;
    isMoving = previousIsMoving = false;
    moveSwayTickTimer = 0;
    OnCastleMoveStoppedVisual(GetPlayingSideSafe());
}

void CastleMoveControls::TriggerCanMove(bool trigger) {
    canMove = trigger && fuelAmount > 0;
    Show(movementsScreen, canMove);
}

void CastleMoveControls::EnableDisableSound(bool enable) {
    auto sounds = SoundController::Instance();
    if (!moveSound || (sounds && !sounds->soundEnabled)) return;
    if (enable)
        moveSound->voice.Play();
    else
        moveSound->voice.Stop();
}

void CastleMoveControls::Refuel() {
    fuelAmount = 1;
    if (fuelSlider) fuelSlider->SetQuietly(1);
}

void CastleMoveControls::SetFuelFactor(float factor, int /*level*/) {
    fuelSpendFactor = Remap(factor, 0.5f, 1.5f, 1.5f, 0.4f);
}

Ref<CastleManager> CastleMoveControls::OwnCastle() const {
    return castleMovement ? castleMovement->Object()->GetInChildren<CastleManager>() : nullptr;
}

PlayingSide CastleMoveControls::GetPlayingSideSafe() const {
    auto castle = OwnCastle();
    return castle ? castle->playingSide : PlayingSide::Player;
}

// None before both castles stand.
std::optional<float> CastleMoveControls::Gap() const {
    auto own = OwnCastle(), enemy = EnemyCastle();
    if (!own || !enemy) return {};
    return std::abs(own->GetMinMaxX().y - enemy->GetMinMaxX().x);
}

void CastleMoveControls::ShowTutorial() {
    auto gap = Gap();
    auto tutorial = TutorialController::Instance();
    if (!tutorial || !gap || *gap <= CastleMovement::nearestGap || !castleMovement || !castleMovement->canMoveRight)
        return;
    tutorial->ExposeCustomObject(rightButton, PointerPosition::topLeft, 200, 0.2f, {}, true);
    tutorial->TriggerTutorialDebugStep(12);
    if (auto aim = ProjectileController::Instance()) aim->isMovingTutorial = true;
    Show(whyToDrive, true);
}

void CastleMoveControls::EndLesson() {
    if (auto tutorial = TutorialController::Instance()) tutorial->StopExposingCustomObject();
    if (auto aim = ProjectileController::Instance()) aim->isMovingTutorial = false;
    Show(whyToDrive, false);
}

// The gun waits for the first drive only as long as one can drive: not when the time is up, or the way closed.
void CastleMoveControls::EndVainLesson() {
    auto aim = ProjectileController::Instance();
    if (aim && aim->isMovingTutorial && !(rightButton && rightButton->IsActiveInHierarchy())) EndLesson();
}

void CastleMoveControls::OnFrame() {
    if (!castleMovement) return;
    Ramp();
    // Also when it was too short for the castle to move.
    if (isDriveOn && targetMoveDirection == 0 && moveDirectionFactor == 0) ComeToRest();
    if (targetMoveDirection != 0) Drive();
    CheckIfCanMove();
    EndVainLesson();
    TellMovement();
    PlaySound();
    if (isMoving) PlaceTooClose();
}

void CastleMoveControls::Ramp() {
    if (targetMoveDirection == moveDirectionFactor) return;
    moveDirectionFactor = MoveTowards(moveDirectionFactor, targetMoveDirection, RampSpeed * Time::Delta());
    castleMovement->moveDirection = moveDirectionFactor;
}

// The turn begins anew, so that the player may choose: drive on or fire.
void CastleMoveControls::ComeToRest() {
    isDriveOn = false;
    if (fuelAmount <= 0) {
        Show(outOfFuelScreen, false);
        Show(outOfFuelScreen, true);
        TriggerCanMove(false);
    }
    if (auto battle = BattleController::Instance()) battle->TriggerBattle();
}

void CastleMoveControls::Drive() {
    if (auto camera = CameraController::Instance())
        camera->CastlePosition(OwnCastle(), 0.1f, 3, 0, LookAhead * targetMoveDirection);
    fuelAmount -= Time::Delta() * fuelSpendSpeed * fuelSpendFactor;
    if (fuelAmount < 0) {
        StopMoving();
        fuelAmount = 0;
    }
    if (fuelSlider) fuelSlider->SetQuietly(fuelAmount);
}

void CastleMoveControls::Refuse(float direction) {
    if (targetMoveDirection == direction) targetMoveDirection = 0;
    Show(direction < 0 ? leftButton : rightButton, false);
}

void CastleMoveControls::CheckIfCanMove() {
    if (fuelAmount <= 0) {
        Show(leftButton, false);
        Show(rightButton, false);
        return;
    }
    auto gap = Gap();
    if ((gap && *gap <= CastleMovement::nearestGap) || !castleMovement->canMoveRight) {
        if (targetMoveDirection > 0) ShowTooClose();
        Refuse(1);
    } else {
        Show(rightButton, true);
    }
    if ((gap && *gap >= CastleMovement::widestGap) || !castleMovement->canMoveLeft)
        Refuse(-1);
    else
        Show(leftButton, true);

    auto map = MapController::Instance();
    auto own = OwnCastle();
    if (!map || !own) return;
    Vec2 castle = own->GetMinMaxX();
    if (map->leftBound && castle.x <= map->leftBound->transform.Position().x) Refuse(-1);
    if (map->rightBound && castle.y >= map->rightBound->transform.Position().x) Refuse(1);
}

void CastleMoveControls::TellMovement() {
    isMoving = moveDirectionFactor != 0;
    if (isMoving != previousIsMoving) {
        if (isMoving)
            OnCastleMoveStartedVisual(GetPlayingSideSafe(), moveDirectionFactor);
        else
            OnCastleMoveStoppedVisual(GetPlayingSideSafe());
        moveSwayTickTimer = 0;
        previousIsMoving = isMoving;
    }
    if (!isMoving) return;
    moveSwayTickTimer += Time::Delta();
    if (moveSwayTickTimer < MoveSwayTickInterval) return;
    moveSwayTickTimer = 0;
    OnCastleMoveTickVisual(GetPlayingSideSafe(), moveDirectionFactor);
}

// In the enemy's turn the sound belongs to the enemy's castle, and to both while they roll in.
void CastleMoveControls::PlaySound() {
    if (!moveSound) return;
    auto sounds = SoundController::Instance();
    if (sounds && !sounds->soundEnabled && moveSound->voice.IsPlaying()) moveSound->voice.Stop();
    auto battle = BattleController::Instance();
    if (!battle || !battle->matchStarted || battle->CurrentSide() != PlayingSide::Player) return;
    if (moveSound->voice.IsPlaying() != isMoving) EnableDisableSound(isMoving);
}

void CastleMoveControls::PlaceTooClose() {
    auto own = OwnCastle(), enemy = EnemyCastle();
    if (!own || !enemy || !tooCloseLine) return;
    Vec2 ownHeight = own->GetMinMaxY(), enemyHeight = enemy->GetMinMaxY();
    std::array ends{Vec2{own->GetMinMaxX().y, (ownHeight.x + ownHeight.y) / 2},
                    Vec2{enemy->GetMinMaxX().x, (enemyHeight.x + enemyHeight.y) / 2}};
    tooCloseLine->points.assign(ends.begin(), ends.end());
    tooCloseLine->Place().SetPosition((ends[0] + ends[1]) / 2);
    tooCloseLine->Place().SetRight(ends[1] - ends[0]);
    for (size_t i = 0; i < ends.size(); ++i)
        if (leftRightPoint[i]) leftRightPoint[i]->transform.SetPosition(ends[i]);
    if (!tooCloseText) return;
    // On the side of the line where there is more room.
    Vec3 place = tooCloseText->transform.LocalPosition();
    place.y = ends[1].y > ends[0].y ? -0.5f : 0.5f;
    tooCloseText->transform.SetLocalPosition(place);
}

void CastleMoveControls::ShowTooClose() {
    auto map = MapController::Instance();
    if (isTooCloseShown || (map && map->isTowerLevel)) return;
    isTooCloseShown = true;
    FadeTooClose(1, 0.5f);
    After(WarningSeconds, [this] { HideTooClose(); });
}

void CastleMoveControls::HideTooClose() {
    if (!isTooCloseShown) return;
    isTooCloseShown = false;
    FadeTooClose(0, 0.25f);
}

void CastleMoveControls::FadeTooClose(float opacity, float seconds) {
    tooCloseFade.Kill();
    tooCloseFade = Tweens::Between<float>(Object(), tooCloseOpacity, opacity, seconds,
                                          [this](float now) { SetTooCloseOpacity(now); });
}

void CastleMoveControls::SetTooCloseOpacity(float opacity) {
    static const ShaderProperty color("_Color");
    tooCloseOpacity = opacity;
    if (tooCloseMaterial) tooCloseMaterial->SetColor(color, Color::White().WithAlpha(opacity));
    if (auto text = tooCloseText ? tooCloseText->GetInChildren<Label>() : nullptr) text->SetAlpha(opacity);
}
