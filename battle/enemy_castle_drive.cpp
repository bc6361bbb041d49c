/*
 * Drives the enemy castle as a routine with three phases: it gathers speed, holds full speed for a
 * random time and slows down, one step a frame. A direction of 1 leads right, away from the
 * player's castle, and -1 leads towards it. The gap between the castles and the right edge of the
 * map decide both which way it may set off and when the full-speed phase ends early.
 */
#include "battle/enemy_castle_drive.h"

#include <cmath>

#include "battle/battle_controller.h"
#include "battle/faster_match_ab.h"
#include "battlefield/camera_controller.h"
#include "battlefield/map_controller.h"
#include "bots/bot_controller.h"
#include "bots/win_lose_controller.h"
#include "castle/castle_manager.h"
#include "castle/castle_move_controls.h"
#include "castle/castle_movement.h"
#include "core/game_settings.h"
#include "engine/math/random.h"
#include "retention/tutorial_controller.h"

namespace {

constexpr float closestGap = 11, widestGap = 40;
// Going from rest to full speed, or back, takes half a second.
constexpr float rollOffSpeed = 2;  // of the full speed, in a second

Ref<CastleManager> Castle() { return BattleController::Instance()->castles[1]; }
Ref<CastleMovement> Wheels() { return BattleController::Instance()->castleMovers[1]; }
float Gap() { return std::abs(BattleController::Instance()->Gap()); }
bool IsAtRightEnd() {
    return Castle()->GetMinMaxX().y >= MapController::Instance()->rightBound->transform.Position().x;
}

}  // namespace

bool EnemyCastleDrive::WantsToMove() const {
    if (TutorialController::Instance()->gameElementTutorialIndex < 3) return true;
    bool isWater = MapController::Instance()->isWaterArena;
    // Water turns the draw round: there only a 0 makes the castle move, while on land only a 0
    // keeps it standing. The plain bots below follow the same pattern with fixed ranges.
    if (Ravelok::BotConfig::GetConfig()->advancedBots)
        return (Random::Range(0, BotController::Instance()->randomToMove) == 0) == isWater;
    return isWater ? Random::Range(0, 4) == 0 : Random::Range(0, 6) != 0;
}

bool EnemyCastleDrive::CanMove(int direction) const {
    return direction > 0 ? Wheels()->canMoveRight : Wheels()->canMoveLeft;
}

int EnemyCastleDrive::ChooseDirection(bool& mayMove) const {
    int direction = Random::Range(0, 2) == 0 ? -1 : 1;
    auto tutorial = TutorialController::Instance();
    // This lesson asks for a drive to the right. Raising the index here means the next choice is
    // random again. The limits below can still overrule the direction.
    if (tutorial->gameElementTutorialIndex == 2 && tutorial->inGameTutorialIndex == 0) {
        direction = 1;
        ++tutorial->inGameTutorialIndex;
    }
    // The checks run in rising priority, since a later one overwrites the direction. At a gap of
    // 10 the castle turns right, but if it also stands at the right end, direction becomes -1 and
    // mayMove false.
    bool isCornered = Gap() <= closestGap || (MapController::Instance()->isTowerLevel && !CanMove(-1));
    if (isCornered) direction = 1;
    if (Gap() >= widestGap) direction = -1;
    bool isAtEnd = IsAtRightEnd();
    if (isAtEnd) direction = -1;
    // Too close to the player, and no way back: it stays where it is.
    mayMove = !isCornered || (!isAtEnd && CanMove(direction));
    return direction;
}

float EnemyCastleDrive::ChooseSeconds() const {
    if (TutorialController::Instance()->gameElementTutorialIndex <= 2) return Random::Range(0.5f, 1.7f);
    if (FasterMatchAB::Instance()->abActive) return Random::Range(0.2f, 2.f);
    float strength = float(WinLoseController::Instance()->currentBotIndex);
    // Stronger bots may drive for longer: index 0 draws up to 0.5 seconds, index 2 up to 1.7, and
    // 5 or more up to 3.5.
    return Random::Range(0.2f, std::clamp(Remap(strength, 0, 5, 0.5f, 3.5f), 0.5f, 3.5f));
}

bool EnemyCastleDrive::HasToStop(int direction) const {
    if (!CanMove(direction)) return true;
    // A drive to the left starts only above a gap of 11 and ends at 10, so it isn't cut off right
    // at the border where it was allowed.
    return direction < 0 ? Gap() <= closestGap - 1 : Gap() >= widestGap || IsAtRightEnd();
}

void EnemyCastleDrive::Drive(float strength) {
    Wheels()->moveDirection = strength;
    CameraController::Instance()->CastlePosition(Castle(), 0.1f, 3);
}

Routine EnemyCastleDrive::Move() {
    bool mayMove = true;
    int direction = ChooseDirection(mayMove);
    // Leaves before isMoving is set, so neither sound nor wheels are touched.
    if (!mayMove) co_return;
    isMoving = true;
    CastleMoveControls::Instance()->EnableDisableSound(true);
    for (float strength = 0; strength < 1; co_await NextFrame()) {
        strength = std::min(strength + Time::Delta() * rollOffSpeed, 1.f);
        Drive(strength * float(direction));
    }
    float seconds = ChooseSeconds();
    // The limits are asked anew each frame because the castle moves between them; whichever comes
    // first, time or limit, ends this phase.
    for (float driven = 0; driven <= seconds && !HasToStop(direction); co_await NextFrame()) {
        driven += Time::Delta();
        Drive(float(direction));
    }
    for (float strength = 1; strength > 0; co_await NextFrame()) {
        strength = std::max(strength - Time::Delta() * rollOffSpeed, 0.f);
        Drive(strength * float(direction));
    }
    Stop();
}

void EnemyCastleDrive::Stop() {
    // Without a move under way there is nothing to undo, so a caller may stop the castle at any
    // time.
    if (!isMoving) return;
    isMoving = false;
    Wheels()->moveDirection = 0;
    CastleMoveControls::Instance()->EnableDisableSound(false);
}
