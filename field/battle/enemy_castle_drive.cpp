#include "field/battle/enemy_castle_drive.h"

#include <algorithm>
#include <cmath>

#include "core/game_settings.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battle/faster_match_ab.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_debug_logger.h"
#include "field/bots/human_like_config.h"
#include "field/bots/human_like_terrain_analyzer.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/castle/drive/castle_movement.h"
#include "field/combat/power_ups/ground_power_up.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "player/career/bot_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/catalogue/wheel_data.h"
#include "player/lessons/tutorial_controller.h"

using namespace Ravelok::HumanLikeBots;

namespace {

constexpr float closestGap = CastleMovement::nearestGap + 1;  // that it drives up to
constexpr float rollOffSpeed = 2;                             // of the full speed, in a second

Ref<CastleManager> Castle() { return BattleController::Instance()->castles[1]; }
Ref<CastleMovement> Wheels() { return BattleController::Instance()->castleMovers[1]; }
float Gap() { return std::abs(BattleController::Instance()->Gap()); }
bool IsAtRightEnd() {
    return Castle()->GetMinMaxX().y >= MapController::Instance()->rightBound->transform.Position().x;
}

// Whose character the opponent has; none for a classic one.
std::shared_ptr<HumanLikeBotProfile> CurrentPerson() {
    auto bots = HumanLikeBotController::Instance();
    return Ravelok::BotConfig::GetConfig()->humanLikeBots && bots ? bots->currentProfile : nullptr;
}

bool CanMove(int direction) { return direction > 0 ? Wheels()->canMoveRight : Wheels()->canMoveLeft; }

// What lies on the ground before a castle.
Ref<GroundPowerUp> StripOf(PlayingSide side) {
    auto all = PowerUpsController::instance;
    if (!all) return nullptr;
    auto strip = side == PlayingSide::Player ? all->activePlayerGroundPowerUp : all->activeEnemyGroundPowerUp;
    return strip ? strip->Get<GroundPowerUp>() : nullptr;
}
bool IsGood(const GroundPowerUp& strip) { return strip.type != GroundPowerUpType::Subdivision; }
bool IsTaken(const GroundPowerUp& strip) { return strip.castleInteractable != -1; }

// How long the opponent's wheels could drive.
float FuelSeconds(const HumanLikeBotProfile& person) {
    float factor = 1;
    for (const auto& wheel : WheelData::All())
        if (wheel->ID == person.botWheelId) factor = wheel->GetFuelFactor(person.botWheelLevel + 1);
    return 1 / (Remap(factor, 0.5f, 1.5f, 1.5f, 0.4f) * 0.2f);
}

bool MindsStrips(const HumanLikeBotProfile& person) {
    const MovementConfigSO& config = HumanLikeBotController::Config().movementConfig;
    float chance =
        person.IsWinning() ? config.winningBotPowerUpConsiderationChance : config.losingBotPowerUpConsiderationChance;
    return chance > Random::Value() && config.minFuelForPowerUpMovement <= FuelSeconds(person);
}

}  // namespace

bool EnemyCastleDrive::WantsToMove() const {
    if (TutorialController::Instance()->AreBattlesStaged()) return true;
    if (auto person = CurrentPerson()) return DoesPersonWantToMove(person);
    bool isWater = MapController::Instance()->isWaterArena;
    if (Ravelok::BotConfig::GetConfig()->advancedBots)
        return (Random::Range(0, BotController::Instance()->randomToMove) == 0) == isWater;
    return isWater ? Random::Range(0, 4) == 0 : Random::Range(0, 6) != 0;
}

bool EnemyCastleDrive::DoesPersonWantToMove(const Person& person) {
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    bool wants = person->canBotMove &&
                 Random::Value() < (person->IsWinning() ? config.hardBotMoveChance : config.easyBotMoveChance);
    auto own = StripOf(PlayingSide::Enemy), players = StripOf(PlayingSide::Player);
    if ((!own && !players) || !MindsStrips(*person)) return wants;
    // To a good one, or off a bad one.
    if (own) return IsGood(*own) != IsTaken(*own);
    return wants || IsGood(*players);
}

EnemyCastleDrive::Way EnemyCastleDrive::ChooseWay() {
    Way way{.direction = Random::Range(0, 2) == 0 ? -1 : 1};
    if (auto ground = HumanLikeTerrainAnalyzer::Instance(); ground && CurrentPerson())
        if (int better = ground->GetTerrainAwareMovementDirection(Castle()->Place().Position(), 3, true))
            way.direction = better;
    if (TutorialController::Instance()->GoOnFrom(StagedBattle::Driving, 0)) way.direction = 1;
    bool isCornered = Gap() <= closestGap || (MapController::Instance()->isTowerLevel && !CanMove(-1));
    if (isCornered) way.direction = 1;
    if (Gap() >= CastleMovement::widestGap) way.direction = -1;
    bool isAtEnd = IsAtRightEnd();
    if (isAtEnd) way.direction = -1;
    // Too close to the player, and no way back: it stays where it is.
    way.mayMove = !isCornered || (!isAtEnd && CanMove(way.direction));
    MindStrips(way);
    return way;
}

void EnemyCastleDrive::MindStrips(Way& way) {
    auto own = StripOf(PlayingSide::Enemy), players = StripOf(PlayingSide::Player);
    auto person = CurrentPerson();
    if (person ? (!own && !players) || !MindsStrips(*person) : !own) return;

    Vec2 reach = Castle()->GetMinMaxX();
    float middle = (reach.x + reach.y) / 2;
    if (own && IsGood(*own) && !IsTaken(*own))
        way = {.direction = middle < own->middlePoint.worldPosition.x ? 1 : -1, .forStrip = true};
    else if (own && !IsGood(*own) && IsTaken(*own))
        LeaveStrip(way, *own);
    else if (players && IsGood(*players) && !IsTaken(*players) && players->middlePoint.worldPosition.x < middle &&
             Gap() > closestGap && CanMove(-1))
        way = {.direction = -1, .forStrip = true};
}

void EnemyCastleDrive::LeaveStrip(Way& way, const GroundPowerUp& strip) {
    auto person = CurrentPerson();
    // Some units would rather shoot from afar.
    auto isFarShooter = [](const std::string& id) { return id == "Sniper" || id == "Pulsar" || id == "Poisoneer"; };
    float closer = person && std::ranges::any_of(person->unitIds, isFarShooter) ? 0.5f : 0.85f;
    bool canLeft = Gap() > closestGap && CanMove(-1), canRight = CanMove(1);
    Vec2 reach = Castle()->GetMinMaxX();
    bool isLeft = canLeft && canRight
                      ? Random::Value() < closer
                      : canLeft || (!canRight && (reach.x + reach.y) / 2 < strip.middlePoint.worldPosition.x);
    way = {.direction = isLeft ? -1 : 1, .forStrip = true, .leavesStrip = true};
    if (!CanMove(way.direction)) way.direction = -way.direction;
}

float EnemyCastleDrive::ChooseSeconds(const Way& way) {
    if (way.forStrip) {
        const MovementConfigSO& config = HumanLikeBotController::Config().movementConfig;
        return Random::Range(config.powerUpMovementTimeMin, config.powerUpMovementTimeMax);
    }
    if (auto person = CurrentPerson()) {
        const float share = person->IsWinning() ? Random::Range(0.5f, 0.9f) : Random::Range(0.3f, 0.7f);
        const float seconds = std::max(share * FuelSeconds(*person), 0.3f);
        // A fast turn has to last for the shot, too.
        return FasterMatchAB::Instance()->abActive ? std::min(seconds, 3.f) : seconds;
    }
    if (TutorialController::Instance()->AreBattlesStaged()) return Random::Range(0.5f, 1.7f);
    if (FasterMatchAB::Instance()->abActive) return Random::Range(0.2f, 2.f);
    float strength = float(WinLoseController::Instance()->currentBotIndex);
    return Random::Range(0.2f, std::clamp(Remap(strength, 0, 5, 0.5f, 3.5f), 0.5f, 3.5f));
}

bool EnemyCastleDrive::HasToStop(const Way& way) {
    if (!CanMove(way.direction)) return true;
    auto strip = StripOf(PlayingSide::Enemy);
    if (way.forStrip && strip && IsTaken(*strip) != way.leavesStrip) return true;
    return way.direction < 0 ? Gap() <= closestGap - 1 : Gap() >= CastleMovement::widestGap || IsAtRightEnd();
}

void EnemyCastleDrive::Drive(float strength) {
    Wheels()->moveDirection = strength;
    CameraController::Instance()->CastlePosition(Castle(), 0.1f, 3);
}

Routine EnemyCastleDrive::Move() {
    const Way way = ChooseWay();
    if (!way.mayMove) co_return;
    const auto direction = float(way.direction);
    isMoving = true;
    CastleMoveControls::Instance()->EnableDisableSound(true);
    for (float strength = 0; strength < 1; co_await NextFrame()) {
        strength = std::min(strength + Time::Delta() * rollOffSpeed, 1.f);
        Drive(strength * direction);
    }
    float seconds = ChooseSeconds(way);
    HumanLikeBotDebugLogger::LogDecision(BattleController::Instance()->turnCounter / 2 + 1, "drives",
                                         way.direction < 0 ? "closer" : "away", "",
                                         way.leavesStrip ? "off a strip"
                                         : way.forStrip  ? "to a strip"
                                                         : "");
    for (float driven = 0; driven <= seconds && !HasToStop(way); co_await NextFrame()) {
        driven += Time::Delta();
        Drive(direction);
    }
    for (float strength = 1; strength > 0; co_await NextFrame()) {
        strength = std::max(strength - Time::Delta() * rollOffSpeed, 0.f);
        Drive(strength * direction);
    }
    Stop();
}

void EnemyCastleDrive::Stop() {
    if (!isMoving) return;
    isMoving = false;
    Wheels()->moveDirection = 0;
    CastleMoveControls::Instance()->EnableDisableSound(false);
}
