#include "field/battle/battle_controller.h"

#include "core/game_settings.h"
#include "core/sound_players/sound_controller_units.h"
#include "engine/math/random.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas_group.h"
#include "field/battle/battle_ending.h"
#include "field/battle/castle_entrance.h"
#include "field/battle/enemy_castle_drive.h"
#include "field/battle/faster_match_ab.h"
#include "field/battle/hud/main_ingame_panel.h"
#include "field/battle/roster/mvp_tracker.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battle/turn_clock.h"
#include "field/battle/unit_destruction_testing_grounds_runtime.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/bots/enemy_aim_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_desctructable.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/poison_cloud.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_body_parts_ref_holder.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/impatience.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

namespace {

constexpr float castlePadding = 3;

void ToggleUnitGrid(bool toggle) {
    if (auto panel = PanelController::Find<MainIngamePanel>()) panel->ToggleUnitGridAB(toggle);
}

int RoundsForArena(int arena) {
    static constexpr int rounds[] = {12, 14, 18, 24, 24, 24, 24};
    return arena >= 0 && arena < int(std::size(rounds)) ? rounds[arena] : 28;
}

}  // namespace

void BattleController::OnInitialized() {
    // A battle without a screen has neither.
    if (!clock) clock = Object()->Add<TurnClock>();
    if (!ending) ending = Object()->Add<BattleEnding>();
    if (auto faster = FasterMatchAB::Instance(); faster && faster->abActive) clock->maxTimeForTurn = 15;
    clock->onExpired.Add(this, &BattleController::ExpireTimer);
    shots = Object()->Add<ShotsInAir>();
    shots->onEnded.Add(this, &BattleController::RefreshCastlePixelAmount);
    shots->onAllEnded.Add(this, &BattleController::ShotEnded);
    entrance = Object()->Add<CastleEntrance>();
    entrance->onOver.Add(this, &BattleController::TriggerBattle);
    enemyDrive = Object()->Add<EnemyCastleDrive>();
    Object()->Add<Impatience>()->isOnlyShowing = [this] { return IsOnlyShowing(); };
    SoundControllerUnits::isBattleWaiting = [] { return Instance() && !Instance()->matchStarted; };
}

// ---- Before the first turn

void BattleController::TriggerReady(Ref<CastleManager> castle) {
    auto tutorial = TutorialController::Instance();
    if (!tutorial->CanMove()) CameraController::Instance()->TriggerMagnifyGlass(false);
    castles[size_t(castle->playingSide)] = castle;
    CastleEntrance::PlaceCastle(castle->playingSide);
    if (castle->playingSide == PlayingSide::Player) {
        playerReady = true;
    } else {
        enemyReady = true;
        startingEnemyUnitsAmount = int(UnitsController::Instance()->enemyUnits.size());
    }
    if (playerReady && enemyReady) Begin();
}

void BattleController::Begin() {
    auto units = UnitsController::Instance();
    MapController::Instance()->SetProps(CurrentArena());
    RoundsAndShotsLimit::Instance()->TriggerRoundsText();
    units->InitUnitsOnBeginMatch();
    CastleMoveControls::Instance()->ResetMoveCount();
    if (auto tracker = MVPTracker::Instance()) {
        // The soldier of the very first battle was there before the tracker.
        for (const auto& unit : units->playerUnits) tracker->RegisterUnit(unit->uniqueUnitId, PlayingSide::Player);
        tracker->SetUnitKillPointsForAll(int(units->enemyUnits.size()));
    }

    isFirstTime = true;
    currentPlayerIndex = ChooseStartingSide();
    SetRounds();
    entrance->Begin();
    onCastlesReady();
}

int BattleController::ChooseStartingSide() const {
    auto tutorial = TutorialController::Instance();
    if (tutorial->AreBattlesStaged()) return tutorial->IsStaged(StagedBattle::Aiming) ? 0 : 1;
    if (alwaysStartPlayerSide) return 0;
    if (alwaysStartEnemySide) return 1;
    return Random::Range(0, 2);
}

void BattleController::SetRounds() {
    auto limit = RoundsAndShotsLimit::Instance();
    if (!AreRoundsLimited()) return;
    limit->SetRounds(limit->abActive ? -1 : RoundsForArena(CurrentArena()));
}

bool BattleController::IsCovered() {
    const auto battle = Instance();
    return Time::Scale() == 0 || (battle && battle->clock && battle->clock->isHeld);
}

float BattleController::Gap() const { return castles[1]->GetMinMaxX().x - castles[0]->GetMinMaxX().y; }

// ---- A turn's start

// A castle may still roll out when the clock has ended its turn: then the pause between the turns goes on.
void BattleController::TriggerBattle() {
    if (!shotInProgress && !endOfTurn.IsRunning()) StartTurn();
}

void BattleController::StartTurn() {
    if (endedMatch) return;
    StopTurnStart();
    if (!matchStarted) {
        turnCounter = 0;
        GlobalEvents::OnMatchStarted();
        matchStarted = true;
    }
    turnStart = Start(BeginTurn());
}

// Whatever the turn had begun must not go on in the next one: neither the enemy's drive nor its aim.
void BattleController::StopTurnStart() {
    turnStart.Stop();
    playersTurnStart.Stop();
    enemyDrive->Stop();
    if (auto aim = EnemyAimController::Instance()) aim->StopAim();
}

bool BattleController::IsBeaten(PlayingSide side) const {
    auto health = CastleHealthController::Instance();
    auto units = UnitsController::Instance();
    return side == PlayingSide::Player ? units->playerUnits.empty() || health->playerCastleDestroyed
                                       : units->enemyUnits.empty() || health->enemyCastleDestroyed;
}

bool BattleController::AreRoundsLimited() const {
    return RoundsAndShotsLimit::Instance()->abActive || Ravelok::BattleSettings::GetConfig()->roundsLimit;
}

bool BattleController::IsGameOver() const {
    return IsBeaten(PlayingSide::Player) || IsBeaten(PlayingSide::Enemy) ||
           (AreRoundsLimited() && RoundsAndShotsLimit::Instance()->rounds < 1);
}

// The castles roll in, or the battle is decided and nobody can do anything about it.
bool BattleController::IsOnlyShowing() const {
    if (ending->isOver) return false;
    if (!matchStarted) return playerReady && enemyReady;
    return endedMatch || (!shotInProgress && IsBeaten(CurrentSide()));
}

Routine BattleController::BeginTurn() {
    RefreshCastlePixelAmount();
    FadeWalls(PlayingSide::Player, false, 0);
    if (CurrentSide() == PlayingSide::Player) {
        if (enemySideIndicator) Tweens::To(enemySideIndicator, &CanvasGroup::opacity, 0, 0.3f);
        co_await Seconds(0.3f);
    } else {
        CastleMoveControls::Instance()->TriggerCanMove(false);
        if (enemySideIndicator && !IsGameOver()) Tweens::To(enemySideIndicator, &CanvasGroup::opacity, 1, 0.5f);
    }
    TellTurnStart();
    if (!checkedForPowerUp && !IsGameOver()) co_await BringPowerUps();
    checkedForPowerUp = true;
    if (!IsGameOver()) TriggerTimer(true);

    auto tutorial = TutorialController::Instance();
    auto camera = CameraController::Instance();
    if (!tutorial->CanMove() && tutorial->inGameTutorialIndex <= 4) {
        camera->TriggerMagnifyGlass(false);
        CastleMoveControls::Instance()->TriggerCanMove(false);
    }
    if (CurrentSide() == PlayingSide::Enemy && !IsGameOver() && tutorial->CanMove() && enemyDrive->WantsToMove()) {
        camera->CastlePosition(castles[1], 0.1f, castlePadding);
        co_await Seconds(Random::Range(0.f, FasterMatchAB::Instance()->abActive ? 0.5f : 1.2f));
        co_await enemyDrive->Move();
    }
    HandOver();
}

void BattleController::TellTurnStart() {
    if (IsGameOver() || alreadyCheckedTurnStart) return;
    alreadyCheckedTurnStart = true;
    GlobalEvents::onTurnStart(CurrentSide());
}

// The side whose turn it is plays, or the battle has ended: only the one about to play can have lost.
void BattleController::HandOver() {
    auto units = UnitsController::Instance();
    units->ShowUnitsSelection(false);
    units->ShowSelectedUnitPointer(false);
    ToggleUnitGrid(true);
    CameraController::Instance()->CastlePosition(Castle(CurrentSide()), 0.4f, castlePadding);

    bool isAnybodyBeaten = IsBeaten(PlayingSide::Player) || IsBeaten(PlayingSide::Enemy);
    if (AreRoundsLimited() && RoundsAndShotsLimit::Instance()->rounds <= 0 && !isAnybodyBeaten) {
        Start(ending->ShowRoundsEnding());
    } else if (IsBeaten(CurrentSide())) {
        bool win = CurrentSide() == PlayingSide::Enemy;
        Start(ending->ShowEndingReason(win, win ? units->enemyUnits.empty() : units->playerUnits.empty()));
    } else if (CurrentSide() == PlayingSide::Enemy) {
        TutorialController::Instance()->GoOnFrom(StagedBattle::Aiming, 3);
        isFirstTime = false;
        TriggerEnemyTurn();
    } else {
        playersTurnStart.Stop();
        playersTurnStart = Start(OpenPlayersCastle(std::exchange(isFirstTime, false)));
    }
}

void BattleController::TriggerEnemyTurn() {
    TriggerTimer(true);
    EnemyAimController::Instance()->StartAim();
}

void BattleController::TriggerExplanationTutorial(int index) {
    if (index >= 1) {
        VibrationsController::VibrateSoft();
        GameController::Instance()->PlayClick();
    }
    const int pages = int(explanationScreens.size());
    for (int i = 0; i < pages; ++i) explanationScreens[size_t(i)]->SetActive(i == index);
    tutorialExplanationScreen->SetActive(index < pages);
    clock->isHeld = index < pages;
    if (index >= pages && CanEnemyShoot() && !turnStart.IsRunning()) TriggerEnemyTurn();
}

Routine BattleController::OpenPlayersCastle(bool first) {
    FadeWalls(PlayingSide::Player, true, 0.5f);
    co_await Seconds(0.5f);
    TriggerTimer(true);
    if (first) co_await Seconds(0.5f);
    if (aboutToUseAdrenalin) {
        GlobalEvents::OnPanToPlayer();
        co_await Seconds(2);
        aboutToUseAdrenalin = false;
    }
    StartPlayerTurn();
}

void BattleController::StartPlayerTurn() {
    auto units = UnitsController::Instance();
    auto tutorial = TutorialController::Instance();
    auto controls = CastleMoveControls::Instance();
    bool canMove = tutorial->CanMove();
    const bool canChoose = tutorial->CanChooseUnit();
    units->ShowUnitsSelection(canChoose);
    ToggleUnitGrid(canChoose);
    if (tutorial->IsBeginner() && tutorial->GoOnFrom(StagedBattle::ChoosingUnits, 3)) {
        units->ShowSelectTutorial();
        canMove = false;
    }
    canSelectPlayerUnit = true;
    TriggerSelectedPlayerUnit(units->GetSelectedPlayerUnit());
    controls->TriggerCanMove(canMove);
    if (canMove && tutorial->GoOnFrom(StagedBattle::Driving, 1)) controls->ShowTutorial();
}

void BattleController::TriggerSelectedPlayerUnit(int index) {
    auto units = UnitsController::Instance();
    bool mayChoose = canSelectPlayerUnit && CurrentSide() == PlayingSide::Player && !endedMatch &&
                     GameController::Instance()->gameSection == GameSection::inGame &&
                     !CastleMoveControls::Instance()->isMoving;
    if (!mayChoose || index < 0 || index >= int(units->playerUnits.size())) return;

    armedUnit = units->playerUnits[size_t(index)];
    Vec3 at = armedUnit->Place().Position();
    CameraController::Instance()->SetCustomCameraData(at + playerPositionOffset, unitZoomInDistance, 0.25f, true);
    auto body = armedUnit->GetInChildren<AgentBodyPartsRefHolder>();
    if (body && body->unitRoot) at = body->unitRoot->transform.Position();
    units->SetSelectedUnitShowPosition(at.XY());
    units->ShowSelectedUnitPointer(true);

    auto tutorial = TutorialController::Instance();
    auto aim = ProjectileController::Instance();
    aim->StopAimingFail();
    bool isFirstBattle = tutorial->IsStaged(StagedBattle::Aiming);
    aim->TriggerCanFire(true, armedUnit, isFirstBattle && tutorial->inGameTutorialIndex == 2, isFirstBattle);
    units->RefreshAndShowShotsLeft();
}

// ---- Walls

void BattleController::FadeWalls(PlayingSide side, bool faded, float seconds) {
    auto castle = Castle(side);
    castle->FadeWalls(faded ? Color::Clear() : Color::White(), seconds);
    castle->SetGooTransparency(!faded);
    castle->SetFreezeTransparency(!faded);
}

void BattleController::HidePlayerCastle() {
    StopTurnStart();
    UnitsController::Instance()->ShowUnitsSelection(false);
    UnitsController::Instance()->ShowSelectedUnitPointer(false);
    ToggleUnitGrid(true);
    canSelectPlayerUnit = false;
    ProjectileController::Instance()->TriggerCanFire(false);
    FadeWalls(PlayingSide::Player, false, 0);
}

void BattleController::ShowPlayerCastle() { FadeWalls(PlayingSide::Player, false, 0.5f); }

void BattleController::ShowPlayerCastleWithDelay(float delay) {
    After(delay, [this] { ShowPlayerCastle(); });
}

// ---- Shots

void BattleController::TriggerShoot() {
    if (shotInProgress) return;
    TriggerTimer(false);
    canSelectPlayerUnit = false;
    armedUnit = nullptr;
    shotInProgress = true;
    UnitsController::Instance()->ShowSelectedUnitPointer(false);
    auto target = Castle(OpponentOf(CurrentSide()));
    Vec2 reach = target->GetMinMaxX();
    CameraController::Instance()->TriggerShoot(CurrentSide() == PlayingSide::Player ? reach.x : reach.y, target);
    if (auto faster = FasterMatchAB::Instance(); faster->abActive) Time::SetScale(faster->shootSpeed);
}

void BattleController::ShotEnded() {
    if (!shotInProgress) return;
    RefreshCastlePixelAmount();
    if (FasterMatchAB::Instance()->abActive) Time::SetScale(1);
    alreadyCheckedTurnStart = false;
    shots->projectilesAmount = 0;
    shotInProgress = false;
    // Listeners still see the shooter's turn.
    GlobalEvents::onTurnEnd(CurrentSide());
    ++turnCounter;
    if (auto powerUps = PowerUpsController::instance) powerUps->RemoveGroundPowerUp(currentPlayerIndex);
    currentPlayerIndex = int(OpponentOf(CurrentSide()));
    if (CurrentSide() == PlayingSide::Player) CastleMoveControls::Instance()->Refuel();
    CastleMoveControls::Instance()->EnableDisableSound(false);  // a castle may still roll out
    endOfTurn.Stop();
    endOfTurn = Start(PassTurn());
}

bool BattleController::CanEnemyShoot() const {
    return CurrentSide() == PlayingSide::Enemy && !shotInProgress && !endedMatch && !endOfTurn.IsRunning();
}

void BattleController::OnSuccessfulBotShot() {
    if (!CanEnemyShoot()) return;
    ++shotsTaken;
    TriggerShoot();
}

// The dead don't fire: if the armed unit falls to something that has come late, the next one takes its place.
void BattleController::CheckArmedUnit() {
    if (!canSelectPlayerUnit || shotInProgress || endedMatch) return;
    auto units = UnitsController::Instance();
    const auto& living = units->playerUnits;
    if (armedUnit && std::find(living.begin(), living.end(), armedUnit) != living.end()) return;
    ProjectileController::Instance()->StopAimingFail();
    ProjectileController::Instance()->TriggerCanFire(false);
    if (living.empty())
        EndTurnWithoutShot();
    else
        TriggerSelectedPlayerUnit(units->GetSelectedPlayerUnit());
}

void BattleController::EndTurnWithoutShot() {
    StopTurnStart();
    TriggerShoot();
    CameraController::Instance()->CastlePosition(Castle(OpponentOf(CurrentSide())), 0.25f, 0);
    ShotEnded();  // and a helper may want to be seen somewhere else
}

void BattleController::AddPoisonCloud(Ref<PoisonCloud> cloud, PlayingSide victim) {
    (victim == PlayingSide::Player ? poisonCloudsPlayer : poisonCloudsEnemy).push_back(cloud);
}

// ---- A turn's end

Routine BattleController::PassTurn() {
    for (int i = 0; i < 5; ++i) {
        co_await Seconds(0.2f);
        RefreshCastlePixelAmount();
    }
    for (float waited = 0; waited < additionalDelayAfterTurnEnd; waited += Time::Delta()) co_await NextFrame();
    TickPoisonClouds();
    additionalDelayAfterTurnEnd = 0;
    co_await Seconds(1);
    if (AreRoundsLimited() && !IsBeaten(PlayingSide::Player) && !IsBeaten(PlayingSide::Enemy)) {
        auto limit = RoundsAndShotsLimit::Instance();
        limit->ReduceRound();
        if (limit->rounds >= 1 && limit->rounds <= 3) {
            limit->ShowRoundInfo();
            co_await Seconds(1.25f);
        }
    }
    checkedForPowerUp = false;
    StartTurn();
}

// Only the clouds of the side that has just played.
void BattleController::TickPoisonClouds() {
    auto clouds = CurrentSide() == PlayingSide::Enemy ? poisonCloudsEnemy : poisonCloudsPlayer;
    for (const auto& cloud : clouds)
        if (cloud) cloud->Tick();
    for (auto* list : {&poisonCloudsEnemy, &poisonCloudsPlayer})
        std::erase_if(*list, [](const auto& cloud) { return !cloud; });
}

void BattleController::RefreshCastlePixelAmount() {
    if (UnitDestructionTestingGroundsRuntime::IsActive) return;
    auto health = CastleHealthController::Instance();
    auto refresh = [&](PlayingSide side, int full) {
        int standing = 0;
        for (const auto& piece : Castle(side)->StandingPieces()) standing += piece->GetPixelsCount();
        health->RefreshHealth(side, full, standing);
    };
    refresh(PlayingSide::Enemy, enemyPixelCount);
    refresh(PlayingSide::Player, playerPixelCount);
}

// ---- The clock

void BattleController::OnFrame() {
    if (enemyReady && offScreenTarget)
        offScreenTarget->transform.SetPosition({castles[1]->GetMinMaxX().x - 1.5f, castles[1]->GetMinMaxY().x + 1});
    CheckArmedUnit();
    shots->Watch(shotInProgress);
    if (!endedMatch) clock->Run();
}

void BattleController::TriggerTimer(bool trigger) {
    auto tutorial = TutorialController::Instance();
    const bool hasClock = tutorial->HasClock();
    if (trigger && !hasClock && tutorial->inGameTutorialIndex <= 2) ++tutorial->inGameTutorialIndex;
    clock->Show(trigger && hasClock, CurrentSide());
}

// A full aim is fired, otherwise the turn passes.
void BattleController::ExpireTimer() {
    auto aim = ProjectileController::Instance();
    bool fired = CurrentSide() == PlayingSide::Player && aim->PlayerShoot();
    aim->TriggerCanFire(false);
    if (fired)
        TriggerShoot();
    else
        EndTurnWithoutShot();
    UnitsController::Instance()->ShowUnitsSelection(false);
    CastleMoveControls::Instance()->TriggerCanMove(false);
    ToggleUnitGrid(true);
}
