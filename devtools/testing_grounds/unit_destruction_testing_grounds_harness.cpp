#include "devtools/testing_grounds/unit_destruction_testing_grounds_harness.h"

#include <algorithm>
#include <cmath>

#include "devtools/testing_grounds/unit_destruction_testing_grounds_runner.h"
#include "engine/base/format.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "engine/ui/input_field.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/unit_destruction_testing_grounds_runtime.h"
#include "field/bots/ballistics.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_desctructable.h"
#include "field/castle/damage/sprite_merger_test.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_body_parts_ref_holder.h"
#include "player/career/game_controller.h"
#include "player/catalogue/unit_data.h"

namespace {

constexpr float usualSight = 8;  // half the height of the picture

// The flat way to a target; straight at it when the shot is too slow to get there.
Vec2 Aim(Vec2 from, Vec2 to, float speed, float gravityScale) {
    const float gravity = std::abs(Physics::World().gravity.y * gravityScale);
    Vec3 velocity;
    const bool isInReach = gravity > 0 && Ballistics::SolveArcAtFixedSpeedReversible(from, to, speed, false, velocity,
                                                                                     gravity, gravityScale < 0);
    return (isInReach ? velocity.XY() : to - from).Normalized();
}

}  // namespace

void UnitDestructionTestingGroundsHarness::SetLanes(std::vector<Lane> newLanes) {
    lanes = std::move(newLanes);
    UnitDestructionTestingGroundsRuntime::IsActive = !lanes.empty();
    vcam->Object()->SetActive(!lanes.empty());
    SelectLaneByIndex(index);
}

void UnitDestructionTestingGroundsHarness::SelectLaneByIndex(int newIndex) {
    if (lanes.empty()) return;
    index = std::clamp(newIndex, 0, int(lanes.size()) - 1);
    const auto unit = SelectedUnit();
    if (!unit) return;
    // Shots ask the battle where the castles are.
    if (auto battle = BattleController::Instance()) {
        if (!battle->castles[0]) battle->castles[0] = Castle();
        battle->castles[1] = Castle();
    }
    if (auto aim = ProjectileController::Instance()) {
        aim->freeFireTestingMode = true;
        aim->TriggerCanFire(true, unit);
    }
    PointAtUnit();
    LookAtLane();
    onLaneSelected();
}

void UnitDestructionTestingGroundsHarness::PointAtUnit() const {
    auto units = UnitsController::Instance();
    if (!units) return;
    const auto figure =
        SelectedUnit()->Object()->GetInChildren<AgentBodyPartsRefHolder>(SceneObject::Inactive::Included);
    const auto place = figure && figure->unitRoot ? figure->unitRoot : Ref(SelectedUnit()->Object());
    units->SetSelectedUnitShowPosition(place->transform.Position().XY());
    units->ShowSelectedUnitPointer(true);
    units->ShowUnitsSelection(false);
}

void UnitDestructionTestingGroundsHarness::LookAtLane() const {
    const auto& castle = lanes[size_t(index)].castleRoot;
    Vec2 focus = SelectedUnit()->Place().Position().XY();
    if (castle) focus = (focus + castle->transform.Position().XY()) / 2;
    // Castles up to seven blocks wide are seen as they are.
    const float distance = std::max(1.f, float(runner->lastParams->castleWidthChunks) / 7);
    vcam->size = usualSight * distance;
    vcam->Place().SetPosition(Vec3(focus + cameraOffset * distance, vcam->Place().Position().z));
}

void UnitDestructionTestingGroundsHarness::SelectLaneByUnitId(const std::string& cardId) {
    const auto isMeant = [&](const Lane& lane) { return lane.unit && lane.unit->unitData->cardID == cardId; };
    const auto found = std::ranges::find_if(lanes, isMeant);
    if (found != lanes.end()) SelectLaneByIndex(int(found - lanes.begin()));
}

void UnitDestructionTestingGroundsHarness::Step(int by) {
    const int count = int(lanes.size());
    if (count > 0) SelectLaneByIndex((index + by + count) % count);
}

void UnitDestructionTestingGroundsHarness::Regenerate() {
    if (lanes.empty()) return;
    runner->RegenerateCastle(lanes[size_t(index)]);
    SelectLaneByIndex(index);
}

void UnitDestructionTestingGroundsHarness::RefreshSelected() {
    if (!selectedUnitIds.empty()) runner->RefreshSelectedUnits({selectedUnitIds.begin(), selectedUnitIds.end()});
}

void UnitDestructionTestingGroundsHarness::Fire() {
    auto aim = ProjectileController::Instance();
    if (!aim || !aim->canFire || !Castle()) return;
    const Vec2 x = Castle()->GetMinMaxX(), y = Castle()->GetMinMaxY();
    const Vec2 middle{(x.x + x.y) / 2, (y.x + y.y) / 2};
    aim->worldStartPos = aim->firingPosition.XY();
    aim->shootForce = aim->projectileData->minMaxForce.y;
    aim->shootDir = Aim(aim->worldStartPos, middle, aim->projectileData->LaunchSpeed(aim->shootForce),
                        aim->projectileData->gravityScale);
    aim->enoughForceToFire = true;
    aim->PlayerShoot();
}

void UnitDestructionTestingGroundsHarness::Leave() {
    InputField::LetGo();  // its number still finds the lanes
    GameController::Instance()->RestartScene();
}

Ref<CastleManager> UnitDestructionTestingGroundsHarness::Castle() const {
    const auto castle = lanes.empty() ? nullptr : lanes[size_t(index)].castleRoot;
    return castle ? castle->GetInChildren<CastleManager>(SceneObject::Inactive::Included) : nullptr;
}

std::string UnitDestructionTestingGroundsHarness::GetSelectedUnitLabelText() const {
    const auto unit = SelectedUnit();
    return unit ? Format("{0} (lvl {1})", unit->unitData->unitName, unit->level + 1) : "";
}

std::optional<UnitDestructionTestingGroundsHarness::CastleHealth>
UnitDestructionTestingGroundsHarness::TryGetSelectedCastleHealthPercent() const {
    const auto castle = Castle();
    const auto walls = castle ? castle->castleMaker->GetInChildren<SpriteMergerTest>() : nullptr;
    if (!walls || !walls->IsBaked()) return {};
    CastleHealth health;
    for (const auto& piece : castle->StandingPieces()) health.currentAlphaCount += piece->GetPixelsCount();
    health.totalAlphaCount = CastleDesctructable::FullPixelCount();  // all castles here are the same
    if (health.totalAlphaCount == 0) return {};
    health.percent = 100.f * float(health.currentAlphaCount) / float(health.totalAlphaCount);
    return health;
}

void UnitDestructionTestingGroundsHarness::OnFrame() {
    if (InputField::Focused()) return;
    if (Input::IsPressed(Key::PageDown) || Input::IsPressed(Key::Right)) Next();
    if (Input::IsPressed(Key::PageUp) || Input::IsPressed(Key::Left)) Prev();
}

void UnitDestructionTestingGroundsHarness::OnDestroyed() { UnitDestructionTestingGroundsRuntime::IsActive = false; }
