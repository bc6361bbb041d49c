#include "field/combat/projectile_controller.h"

#include <cmath>

#include "engine/math/direction.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "engine/object/show.h"
#include "engine/physics/physics.h"
#include "engine/ui/canvas.h"
#include "engine/ui/label.h"
#include "engine/ui/pointer.h"
#include "field/battle/battle_controller.h"
#include "field/battle/feats.h"
#include "field/battle/hud/main_ingame_panel.h"
#include "field/battle/roster/unit_selector.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battlefield/camera_controller.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/blasts.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/units/agent.h"
#include "player/career/units_usage_tracking_controller.h"
#include "player/catalogue/unit_data.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/panel_controller.h"

namespace {

constexpr float aboveFeet = 0.35f;  // where a unit holds its weapon
constexpr float secondsToTakeAim = 0.3f;
constexpr float coneLength = 4.5f, coneMargin = 0.2f;

void SetOpacity(Ref<CanvasGroup> group, float opacity) {
    if (group) group->opacity = opacity;
}

Ref<UiRect> ChosenUnitsButtonAt(Vec2 point) {
    auto thing = Pointer::TopmostAt(point);
    auto button = thing ? thing->GetInParents<UnitSelector>() : nullptr;
    return button && button->selector->IsActive() ? button->Get<UiRect>() : nullptr;
}

}  // namespace

void ProjectileController::OnInitialized() {
    for (size_t i = 0; i < points.size(); ++i) {
        Transform& dot = points[i]->transform;
        dot.SetLocalScale(dot.LocalScale() * Remap(float(i), 0, float(points.size()), 1, 0.4f));
        auto shadow = Instantiate(points[i], Ref(Object()));
        shadow->Child(0)->Get<SpriteRenderer>()->SetColor(Color::White().WithAlpha(0));
        shadow->SetActive(false);
        shadowShotPoints.push_back(shadow);
    }
    if (tutorialAimDirection)
        tutorialAimDirectionSprites =
            tutorialAimDirection->GetAllInChildren<SpriteRenderer>(SceneObject::Inactive::Included);
    TriggerCanFire(false);
}

void ProjectileController::TriggerCanFire(bool trigger, Ref<Agent> agent, bool tutorial, bool forcesAim) {
    canFire = trigger;
    isTutorial = tutorial;
    forceAimTutorial = forcesAim;
    if (agent) {
        tempAgent = agent;
        firingPosition = agent->Place().Position() + Vec3(0, aboveFeet);
        projectileData = agent->unitData->projectileData;
    }
    Show(tutorialAimDirection, false);
    shouldShowTutorialAimDirection = trigger && isTutorial;
    const bool isLesson = isTutorial || forceAimTutorial;
    Show(tutorialAimPointer, trigger && isLesson);
    if (isLesson) {
        TutorialController::Instance()->TriggerTutorialDebugStep(0);
        tempTutorialStep = isTutorial ? 1 : 2;
    }
    if (!trigger) enoughForceToFire = false;
    TriggerPoints(false);
    TriggerShadowPoints(trigger && savedShadowPoints);
}

void ProjectileController::OnFrame() {
    if (!enoughForceToFire || !canFire) Show(powerAngleIndicator, false);
    RememberEarlyPull();
    if (BattleController::IsCovered()) return GiveUpPull();
    if (canFire && !isMovingTutorial) HandleTouchInput();
}

// ---- The pull

// A finger may be quicker than the view, which still comes back from a drive. Its pull counts as soon as one can fire.
void ProjectileController::RememberEarlyPull() {
    const Touch* touch = Input::First();
    auto battle = BattleController::Instance();
    const bool isOwnTurn = battle && battle->CurrentSide() == PlayingSide::Player && !battle->shotInProgress;
    if (!isOwnTurn || !touch || touch->IsOver())
        earlyPull.reset();
    else if (!canFire && touch->phase == Touch::Phase::Began && touch->isInWorld)
        earlyPull = touch->position;
}

void ProjectileController::HandleTouchInput() {
    const Touch* touch = Input::First();
    if (earlyPull) HandleTouchBegan(*std::exchange(earlyPull, {}));
    if (touch && touch->phase == Touch::Phase::Cancelled) return GiveUpPull();
    if (!touch || touch->IsOver()) {
        // On a slow screen a quick pull is first seen with its end. A slip in letting go doesn't spoil the aim.
        const float slip = touch ? Distance(touch->position, currPos) / Canvas::PixelsPerUnit() : 0;
        if (slip > (enoughForceToFire ? Touch::TapDistance : 0)) HandleTouchMoved(touch->position);
        if (isTouching && !PlayerShoot()) isTouching = false;
    } else if (touch->phase == Touch::Phase::Began) {
        const auto button = ChosenUnitsButtonAt(touch->position);
        if (touch->isInWorld || button) HandleTouchBegan(touch->position, button);
    } else {
        HandleTouchMoved(touch->position);
    }
}

// Taken back, or covered by something else: nothing is fired, now or when that has gone.
void ProjectileController::GiveUpPull() {
    if (canFire) StopAimingFail();  // otherwise the turn is over, and there is nothing left to choose
    isTouching = false;
}

void ProjectileController::HandleTouchBegan(Vec2 touch, Ref<UiRect> button) {
    heldButton = button;
    // The castle may have come to rest a little lower since the unit was chosen.
    if (tempAgent) firingPosition = tempAgent->Place().Position() + Vec3(0, aboveFeet);
    startPos = currPos = touch;
    worldStartPos = firingPosition.XY();
    if (pointerStartPos) pointerStartPos->Place().SetPosition(startPos);
    shootFactor = timeAiming = 0;
    isTouching = true;
    magnifyGlassSideChecked = false;
}

void ProjectileController::HandleTouchMoved(Vec2 touch) {
    if (!isTouching || !projectileData) return;
    if (heldButton && heldButton->ContainsWorldPoint(touch)) return;  // that is still a click
    heldButton = nullptr;
    timeAiming += Time::Delta();
    currPos = touch;
    const Vec2 pull = currPos - startPos;
    shootDir = pull.Normalized() * (pull.x > 0 ? 1.f : -1.f);

    const float length = std::clamp(pull.Length() / Canvas::PixelsPerUnit(), minMaxDistance.x, minMaxDistance.y);
    shootFactor = Remap(length, minMaxDistance.x, minMaxDistance.y, 0, 1);
    shootForce = LerpUnclamped(projectileData->minMaxForce.x, projectileData->minMaxForce.y, shootFactor);
    float angle = AngleOf(shootDir);
    ApplyDancingDrift(shootDir, shootForce, angle);

    if (timeAiming > secondsToTakeAim && tempAgent) tempAgent->SetShootingAngle(angle + tempAgent->angleOffset);
    const bool wasPulling = std::exchange(enoughForceToFire, length > minMaxDistance.x);
    if (enoughForceToFire != wasPulling) TellPulling(enoughForceToFire);
    ShowAim(angle);
}

// A dancing unit can't keep still.
void ProjectileController::ApplyDancingDrift(Vec2& direction, float& force, float& angleDeg) {
    if (!tempAgent || tempAgent->unitStatus != UnitStatus::DANCING) {
        _danceAngleOffset = _dancePowerOffset = 0;
        return;
    }
    if (Time::Now() >= _nextDanceRetargetTime) {
        _danceAngleTarget = Random::Range(-danceAngleMaxOffset, danceAngleMaxOffset);
        _dancePowerTarget = Random::Range(-dancePowerMaxOffset, dancePowerMaxOffset);
        _nextDanceRetargetTime = Time::Now() + double(Random::Range(danceRetargetInterval.x, danceRetargetInterval.y));
    }
    _danceAngleOffset = MoveTowards(_danceAngleOffset, _danceAngleTarget, danceAngleChangeSpeed * Time::Delta());
    _dancePowerOffset = MoveTowards(_dancePowerOffset, _dancePowerTarget, dancePowerChangeSpeed * Time::Delta());
    angleDeg += _danceAngleOffset;
    direction = Turned(Vec2::Right(), angleDeg);
    force *= Clamp01(1 + _dancePowerOffset);
}

// ---- What the player sees of it

void ProjectileController::ShowAim(float angle) {
    if (angleText) angleText->SetText(std::to_string(int(angle)) + "°");
    if (powerText)
        powerText->SetText(std::to_string(int(shootForce / projectileData->minMaxForce.y * 100 + 0.001f)) + "%");
    if (pointerFollower) pointerFollower->Place().SetPosition(currPos);
    constexpr float visiblePull = 10;
    SetOpacity(pointerFollowHolder, Distance(currPos, startPos) >= visiblePull * Canvas::PixelsPerUnit() ? 1 : 0);
    if (pointerStartPos) SetOpacity(pointerStartPos->Get<CanvasGroup>(), enoughForceToFire ? 0.6f : 1);

    Show(powerAngleIndicator, enoughForceToFire);
    TriggerPoints(enoughForceToFire);
    if (enoughForceToFire) UpdateTrajectory(tempAgent ? tempAgent->unitData->aimDistanceFactor : 1);
    if (shouldShowTutorialAimDirection) ShowTutorialAim(angle);
}

bool ProjectileController::IsOnTutorialTarget(float angle) const {
    constexpr float tolerance = 4, enoughPower = 0.95f;
    return std::abs(angle - tutorialTargetAngle) < tolerance && shootFactor >= enoughPower;
}

void ProjectileController::ShowTutorialAim(float angle) {
    const bool isGood = enoughForceToFire && (!isTutorial || IsOnTutorialTarget(angle));
    for (const auto& sprite : tutorialAimDirectionSprites)
        sprite->SetColor(isGood ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
    if (tutorialAimFill) tutorialAimFill->transform.SetLocalScale({shootFactor, 1, 1});
    if (!tutorialAimDirection) return;
    tutorialAimDirection->transform.SetPosition(firingPosition);
    tutorialAimDirection->transform.SetLocalAngle(tutorialTargetAngle);
    Show(tutorialAimDirection, true);
}

// Whoever pulls otherwise than the hand sees where to.
void ProjectileController::ShakeTutorialAim() {
    constexpr float degrees = 8, seconds = 0.5f;
    Show(tutorialAimDirection, true);
    Tweens::ShakeRotation(tutorialAimDirection, degrees, seconds).OnComplete([this] {
        if (!isTouching) Show(tutorialAimDirection, false);
    });
}

// All that would be in the way makes room for the aim, and comes back when the player lets it go.
void ProjectileController::TellPulling(bool isPulling) {
    auto tutorial = TutorialController::Instance();
    const bool mayChoose = tutorial && tutorial->CanChooseUnit();
    if (isPulling) {
        if (!std::exchange(magnifyGlassSideChecked, true))
            if (auto camera = CameraController::Instance())
                camera->SetMagnifyGlassSide(startPos.x < Canvas::ScreenSize().x / 2, startPos);
        if (auto controls = CastleMoveControls::Instance()) {
            controls->TriggerCanMove(false);
            controls->HideTooClose();
        }
        if (tutorial) tutorial->StopExposingCustomObject();
    }
    Show(tutorialAimPointer, !isPulling && isTutorial);
    if (isPulling || !isTutorial) ShowUnitChoice(!isPulling && mayChoose);
}

void ProjectileController::ShowUnitChoice(bool isShown) const {
    if (auto units = UnitsController::Instance()) units->ShowUnitsSelection(isShown);
    if (auto panel = PanelController::Find<MainIngamePanel>()) panel->ToggleUnitGridAB(isShown);
}

void ProjectileController::TriggerPoints(bool trigger) {
    for (const auto& dot : points) Show(dot, trigger);
    // A sniper hits what he aims at.
    const bool hasCone = trigger && tempAgent && tempAgent->unitData && tempAgent->unitData->cardID != "Sniper";
    Show(upTrajectoryLine, hasCone);
    Show(downTrajectoryLine, hasCone);
    Show(backgroundTrajectory, hasCone);
}

void ProjectileController::TriggerShadowPoints(bool trigger) {
    for (const auto& dot : shadowShotPoints) Show(dot, trigger);
}

void ProjectileController::SaveShadowPointsPosition() {
    for (size_t i = 0; i < points.size(); ++i)
        shadowShotPoints[i]->transform.SetPosition(points[i]->transform.Position());
    savedShadowPoints = true;
}

// ---- Where the shot will fly

Vec2 ProjectileController::PredictPosition(Vec2 start, Vec2 velocity, Vec2 gravity, float linearDrag,
                                           float totalTime) const {
    if (linearDrag >= 0.0001f) return IntegrateWithDrag(start, velocity, gravity, linearDrag, totalTime);
    return start + velocity * totalTime + gravity * (totalTime * totalTime / 2);
}

Vec2 ProjectileController::IntegrateWithDrag(Vec2 start, Vec2 velocity, Vec2 gravity, float linearDrag,
                                             float totalTime) const {
    // A whole number of steps may come out a hair longer.
    const int steps = int(std::ceil(totalTime / simulationDeltaTime - 1e-4f));
    const float step = steps > 0 ? totalTime / float(steps) : 0;
    for (int i = 0; i < steps; ++i) {
        velocity = (velocity + gravity * step) / (1 + step * linearDrag);
        start += velocity * step;
    }
    return start;
}

void ProjectileController::UpdateTrajectory(float aimDistanceFactor) {
    if (points.empty()) return;
    const Vec2 velocity = shootDir * projectileData->LaunchSpeed(shootForce);
    const float spacing = Lerp(minMaxPointsDistance.x, minMaxPointsDistance.y * aimDistanceFactor, shootFactor);
    const float timeStep = std::clamp(spacing / std::max(velocity.Length(), 0.1f), 0.02f, 0.3f);
    for (size_t i = 0; i < points.size(); ++i) points[i]->transform.SetPosition(Predict(velocity, timeStep * float(i)));
    if (upTrajectoryLine && downTrajectoryLine && backgroundTrajectory) ShowCone(velocity, timeStep);
}

Vec2 ProjectileController::Predict(Vec2 velocity, float time) const {
    const Vec2 gravity = Physics::World().gravity * projectileData->gravityScale;
    return PredictPosition(worldStartPos, velocity, gravity, projectileData->drag, time);
}

// Between the widest misses to both sides, as far as the eye needs it.
void ProjectileController::ShowCone(Vec2 velocity, float timeStep) {
    const Vec2 spread = projectileData->minMaxAngleRandomness;
    const Vec2 highest = Turned(velocity, spread.y), lowest = Turned(velocity, spread.x);
    auto& above = upTrajectoryLine->points;
    auto& below = downTrajectoryLine->points;
    above.clear();
    below.clear();

    Vec2 previous = worldStartPos;
    float length = 0;
    for (size_t i = 1; i < points.size() && length < coneLength; ++i) {
        const Vec2 dot = points[i]->transform.Position().XY();
        const float segment = Distance(dot, previous);
        length += segment;
        const float excess = segment > 0 ? Clamp01((length - coneLength) / segment) : 0;
        const float time = timeStep * (float(i) - excess);
        const Vec2 margin = (dot - previous).Normalized().Left() * coneMargin;
        above.push_back(Predict(highest, time) + margin);
        below.push_back(Predict(lowest, time) - margin);
        previous = dot;
    }

    backgroundTrajectory->Place().SetPosition(worldStartPos);
    Mesh& band = backgroundTrajectory->mesh;
    band.Clear();
    for (size_t i = 0; i < above.size(); ++i) {
        const Color color = coneColor.WithAlpha(coneColor.a * (1 - float(i) / float(above.size())));
        band.vertices.push_back({above[i] - worldStartPos, color});
        band.vertices.push_back({below[i] - worldStartPos, color});
        if (i == 0) continue;
        const auto corner = uint16_t(2 * i);
        for (int back : {2, 1, 0, 0, 1, -1}) band.indices.push_back(uint16_t(corner - back));
    }
}

// ---- Letting go

bool ProjectileController::PlayerShoot() {
    SetOpacity(pointerFollowHolder, 0);
    auto tutorial = TutorialController::Instance();
    if (!enoughForceToFire) {
        AllowDriving();
        return false;
    }
    if (isTutorial && !IsOnTutorialTarget(AngleOf(shootDir))) {
        StopAimingFail();
        ShakeTutorialAim();
        if (tutorial->CanMove() || tutorial->inGameTutorialIndex >= 6)
            CastleMoveControls::Instance()->TriggerCanMove(true);
        return false;
    }
    if (isTutorial || forceAimTutorial) tutorial->TriggerTutorialDebugStep(tempTutorialStep);
    Show(tutorialAimPointer, false);
    if (auto units = UnitsController::Instance()) units->ShowUnitsSelection(false);
    if (auto panel = PanelController::Find<MainIngamePanel>())
        panel->ToggleUnitGridAB(true);  // who falls is seen there
    SaveShadowPointsPosition();
    TriggerCanFire(false);
    isTouching = false;
    timeAiming = shootFactor = 0;

    GlobalEvents::onPlayerFireWeapon();
    if (auto sway = Blasts::SwayOf(tempAgent->playingSide)) sway->SimulateRecoil(shootDir);
    Launch();
    return true;
}

void ProjectileController::AllowDriving() {
    auto tutorial = TutorialController::Instance();
    auto controls = CastleMoveControls::Instance();
    if (controls && tutorial && tutorial->CanMove() && tutorial->gameElementTutorialIndex >= StagedBattle::Driving)
        controls->TriggerCanMove(true);
}

void ProjectileController::Launch() {
    const std::string& unit = tempAgent->unitData->cardID;
    if (auto usage = UnitsUsageTrackingController::Instance()) usage->IncreaseCardUsage(unit);
    Feats::onShotMade(unit);
    Shot shot = Shot::By(tempAgent);
    shot.from = worldStartPos;
    shot.direction = shootDir;
    shot.force = shootForce;
    Shots::DrawAmount(shot, true);
    Start(InstantiateProj(shot));
    if (IsFreeFireTestingActive()) {
        Start(ReEnableFreeFire(tempAgent));
        return;
    }
    if (auto limit = RoundsAndShotsLimit::Instance(); limit && limit->abActive) tempAgent->UpdateShotsLeft(-1);
    if (auto battle = BattleController::Instance()) battle->TriggerShoot();
}

Routine ProjectileController::ReEnableFreeFire(Ref<Agent> agent) {
    co_await NextFrame();
    if (agent) TriggerCanFire(true, agent);
}

void ProjectileController::StopAimingFail() {
    if (!isTouching) return;
    SetOpacity(pointerFollowHolder, 0);
    TellPulling(false);
    Show(tutorialAimDirection, false);
    TriggerPoints(false);
    isTouching = enoughForceToFire = false;
    timeAiming = shootFactor = 0;
    if (canFire) AllowDriving();
}
