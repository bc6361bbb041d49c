#include "field/castle/drive/castle_movement.h"

#include <algorithm>

#include "engine/physics/physics.h"
#include "field/battlefield/map_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/tower_generator.h"
#include "field/castle/drive/castle_hover_wheel.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/castle/drive/castle_spider_wheel.h"
#include "field/castle/drive/castle_wheel.h"
#include "field/castle/drive/castle_wheel_tank.h"
#include "field/castle/drive/movement_handler.h"
#include "field/combat/shots/wheel_freeze.h"

namespace {

constexpr float SteepestSlope = 35;  // degrees
constexpr float TowerDistance = 10;
constexpr Vec2 Down{0, -1};

float TiltOf(const SceneObject& object) { return std::abs(object.transform.Angle()); }

template <class Unit, class Call>
void ForAll(const std::vector<Ref<SceneObject>>& units, Call call) {
    for (const auto& object : units)
        if (auto unit = object ? object->Get<Unit>() : nullptr) call(*unit);
}

}  // namespace

void CastleMovement::InitRefs() {
    if (hasInitedRefs) return;
    hasInitedRefs = true;
    _castleManager = Object()->GetInChildren<CastleManager>(SceneObject::Inactive::Included);
    movementHandler = Get<MovementHandler>();
}

void CastleMovement::Init() {
    InitRefs();
    After(2, [this] { ForAll<CastleWheel>(wheels, [](CastleWheel& wheel) { wheel.TriggerParticle(true); }); });
    if (movementHandler) movementHandler->Init();
    active = true;
}

void CastleMovement::SetActiveWheel(std::shared_ptr<const WheelData> wheelData, int level) {
    InitRefs();
    activeWheel = std::move(wheelData);
    for (auto wheel = wheels.rbegin(); wheel != wheels.rend(); ++wheel)
        if (*wheel) Destroy(*wheel);
    wheels.clear();
    if (!activeWheel) return;

    switch (activeWheel->wheelType) {
        case WheelType::track:
            EquipTrack();
            break;
        case WheelType::spider:
            EquipLegs();
            break;
        case WheelType::wheel:
        case WheelType::hover:
            for (const auto& rotator : {leftRotator, rightRotator}) AddUnit(rotator, {});
    }
    bool hasConnectors = activeWheel->wheelType == WheelType::wheel || activeWheel->wheelType == WheelType::track;
    for (const auto& connector : {leftConnector, rightConnector})
        if (connector) connector->SetActive(hasConnectors);

    if (_castleManager && _castleManager->playingSide == PlayingSide::Player)
        if (auto controls = CastleMoveControls::Instance())
            controls->SetFuelFactor(activeWheel->GetFuelFactor(level + 1), level);
    activeWheelPowerFactor = activeWheel->GetPowerFactorAtLevel(level + 1);
    activeWheelSpeedFactor = activeWheel->GetSpeedFactorAtLevel(level + 1);
    desiredClearance = activeWheel->desiredClearance;
    if (movementHandler) movementHandler->desiredClearance = desiredClearance;
    PlaceRig();
}

Ref<SceneObject> CastleMovement::AddUnit(Ref<SceneObject> parent, Vec3 localPosition) {
    if (!activeWheel->prefab || !parent) return nullptr;
    auto unit = Instantiate(activeWheel->prefab, parent);
    unit->transform.SetLocalPosition(localPosition);
    unit->transform.SetLocalRotation({});
    bool isPlayers = _castleManager && _castleManager->playingSide == PlayingSide::Player;
    unit->SetLayerOfTree(isPlayers ? Layers::PlayerCastle : Layers::EnemyCastle);
    wheels.push_back(unit);
    return unit;
}

void CastleMovement::EquipTrack() {
    tankPositions.clear();
    for (const auto& point : wheelPoints) tankPositions.push_back(point->transform.Position().XY() - Vec2{0, 2});
    if (!activeWheel->prefab) return;
    auto track = Instantiate(activeWheel->prefab);
    wheels.push_back(track);
    track->Get<CastleWheelTank>()->Init(this);
}

// Half of them bend to the left, the rest to the right.
void CastleMovement::EquipLegs() {
    int count = int(wheelPoints.size());
    for (int i = 0; i < count; ++i)
        if (auto leg = AddUnit(wheelPoints[size_t(i)], {0, -0.4f}))
            leg->Get<CastleSpiderWheel>()->Init(i < count / 2 ? -1 : 1, i);
}

void CastleMovement::PlaceRig() {
    Vec3 left = GetLeftEdgePosition(), below{0, -1};
    if (leftPoint) leftPoint->transform.SetPosition(left + below);
    if (rightPoint) rightPoint->transform.SetPosition(GetRightEdgePosition() + below);
    for (const auto& connector : {leftConnector, rightConnector})
        if (connector) connector->transform.SetPosition(left - Vec3{500, 0});  // out of sight
}

void CastleMovement::ClearWheelPoints() {
    for (auto point = wheelPoints.rbegin(); point != wheelPoints.rend(); ++point)
        if (*point) Destroy(*point);
    wheelPoints.clear();
}

Vec3 CastleMovement::GetLeftEdgePosition() const {
    const auto& edge = wheelPoints.size() < 2 ? leftEdge : wheelPoints.front();
    return edge ? edge->transform.Position() : Place().Position();
}

Vec3 CastleMovement::GetRightEdgePosition() const {
    const auto& edge = wheelPoints.size() < 2 ? rightEdge : wheelPoints.back();
    return edge ? edge->transform.Position() : Place().Position();
}

void CastleMovement::ChangePivot() {
    InitRefs();
    if (!_castleManager || _castleManager->itemSlots.empty()) return;
    Vec3 sum;
    for (const auto& slot : _castleManager->itemSlots) sum += slot->transform.Position();
    Vec3 pivot = sum / float(_castleManager->itemSlots.size());

    auto children = Object()->Children();
    std::reverse(children.begin(), children.end());
    for (const auto& child : children) child->SetParent(nullptr);
    Place().SetPosition({pivot.x, pivot.y, 0});
    for (const auto& child : children) child->SetParent(Object());
    if (!castleHolder || !castleTransform) return;
    // The castle stays where it is, while its holder moves to the pivot.
    castleTransform->SetParent(Object());
    castleHolder->transform.SetLocalPosition({});
    castleTransform->SetParent(castleHolder);
}

void CastleMovement::OnFrame() {
    if (!active) return;
    castleAngle = TiltOf(*Object());
    RefreshWays();
    float slopePower = 1;
    if (activeWheel) {
        slopePower = 1 + castleAngle * ((activeWheelPowerFactor - 1) / SteepestSlope);
        slopePower = std::min(std::max(slopePower, activeWheel->powerFactor), 1.f);
    }
    ShowDriving(-moveDirection * slopePower, std::abs(moveDirection));
    if (movementHandler)
        movementHandler->SetMoveDirection(moveDirection * activeWheelSpeedFactor * slopePower * moveSpeed);
    if (!activeWheel) return;
    if (activeWheel->wheelType == WheelType::spider) CheckLegPosition();
    if (activeWheel->wheelType == WheelType::track) FollowGround();
}

// Something that stands in the way is seen from above, a step ahead of the wheels.
bool CastleMovement::IsBlocked(const SceneObject& rotator, float side) const {
    if (!_castleManager || !_castleManager->bottomPoint) return false;
    const Transform& foot = _castleManager->bottomPoint->transform;
    Vec3 from = rotator.transform.Position() + foot.Right() * (1.5f * side) + foot.Up() * 3;
    auto hit = Physics::Ray(from.XY(), Down, Physics::Unlimited, groundMask);
    return hit && hit->collider->Object()->tag == "Obstacle";
}

// Castles keep away from the tower between them.
bool CastleMovement::IsAtTower() const {
    auto map = MapController::Instance();
    auto tower = TowerGenerator::Instance();
    if (!map || !map->isTowerLevel || !tower || !_castleManager) return false;
    float x = tower->Place().Position().x;
    Vec2 castle = _castleManager->GetMinMaxX();
    return _castleManager->playingSide == PlayingSide::Player ? castle.y > x - TowerDistance
                                                              : castle.x < x + TowerDistance;
}

void CastleMovement::RefreshWays() {
    bool isPlayers = _castleManager && _castleManager->playingSide == PlayingSide::Player;
    bool isAtTower = IsAtTower();
    const auto isFree = [&](const Ref<SceneObject>& rotator, float side) {
        return (!movementHandler || movementHandler->IsPassable(side)) && (!rotator || !IsBlocked(*rotator, side));
    };
    canMoveLeft = isFree(leftRotator, -1) && !(isAtTower && !isPlayers);
    canMoveRight = isFree(rightRotator, 1) && !(isAtTower && isPlayers);
}

void CastleMovement::ShowDriving(float direction, float intensity) {
    ForAll<CastleWheel>(wheels, [&](CastleWheel& wheel) { wheel.InitUpdate(direction); });
    ForAll<CastleWheelTank>(wheels, [&](CastleWheelTank& track) { track.InitUpdate(direction); });
    ForAll<CastleHoverWheel>(wheels, [&](CastleHoverWheel& jet) { jet.SetIntensity(intensity); });
}

void CastleMovement::ShowWheelsMoving(float direction) { ShowDriving(direction, std::abs(direction)); }

// The track runs along the hills, below each of the castle's blocks.
void CastleMovement::FollowGround() {
    Vec2 up = Place().Up().XY();
    for (size_t i = 0; i < std::min(wheelPoints.size(), tankPositions.size()); ++i) {
        const Transform& point = wheelPoints[i]->transform;
        if (auto hit = Physics::Ray(point.Position().XY(), -point.Up().XY(), rayLength, groundMask))
            tankPositions[i] = hit->point + up * tankDistance;
    }
}

// The legs step in two groups, each when the other stands.
void CastleMovement::CheckLegPosition() {
    if (!canSwitch) return;
    canSwitch = false;
    After(0.2, [this] {
        canSwitch = true;
        switchFactor = 1 - switchFactor;
    });
    Vec2 ahead = Place().Right().XY() * (moveDirection * 2);
    ForAll<CastleSpiderWheel>(wheels, [&](CastleSpiderWheel& leg) {
        if (leg.index % 2 == switchFactor) return;
        auto ground =
            MovementHandler::NearestGround(leg.Place().Position().XY() + ahead, rayCount, rayLength, groundMask);
        if (ground && Distance(Vec3(ground->point), leg.targetPos) > 0.75f) leg.MoveTargetPos(ground->point);
    });
}

void CastleMovement::StartSlowDown(float factor) {
    if (isSlowed) return;
    isSlowed = true;
    originalSpeed = moveSpeed;
    moveSpeed *= factor;
}

void CastleMovement::StopSlowDown() {
    if (!isSlowed) return;
    isSlowed = false;
    moveSpeed = originalSpeed;
}

void CastleMovement::FreezeWheels(Color freezeColor) {
    ForAll<WheelFreeze>(wheels, [&](WheelFreeze& tint) { tint.Freeze(freezeColor); });
}

void CastleMovement::UnfreezeWheels() {
    ForAll<WheelFreeze>(wheels, [](WheelFreeze& tint) { tint.Unfreeze(); });
}

void CastleMovement::DamageWheel(float wheelDamageFactor) {
    auto damage = [&](auto& unit) { unit.DamageWheel(wheelDamageFactor); };
    ForAll<CastleWheel>(wheels, damage);
    ForAll<CastleSpiderWheel>(wheels, damage);
    ForAll<CastleHoverWheel>(wheels, damage);
}
