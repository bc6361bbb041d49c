#include "devtools/testing_grounds/unit_destruction_testing_grounds_runner.h"

#include <algorithm>

#include "devtools/testing_grounds/unit_destruction_testing_grounds_balance_overrides.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_castle_grid_builder.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_harness.h"
#include "engine/base/format.h"
#include "engine/draw/renderers.h"
#include "engine/physics/box_collider.h"
#include "field/battle/roster/units_controller.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_movement.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "home/progression/menu_panel.h"
#include "player/cards/card_data.h"
#include "player/catalogue/projectile_data.h"
#include "player/catalogue/units_holder.h"
#include "ui/panel_controller.h"

using Balance = UnitDestructionTestingGroundsBalanceOverrides;
using Params = UnitDestructionTestingGroundsParams;

namespace {

constexpr Color groundColor{0.12f, 0.12f, 0.12f, 1};
constexpr float postWidth = 1.2f;

// The records of a unit that is tried with other numbers. They live as long as the unit.
struct OwnUnitData : Component {
    UnitData data;
};

Params Buildable(Params params) {
    params.castleWidthChunks = std::max(params.castleWidthChunks, 1);
    params.castleHeightChunks = params.matchWidth ? params.castleWidthChunks : std::max(params.castleHeightChunks, 1);
    params.castleTier = std::clamp(params.castleTier, 1, CastleBuildElements::Levels());
    return params;
}

float SpacingOf(const Params& params) {
    return params.autoUnitYSpacing ? float(params.castleWidthChunks) * 3 + 10 : params.unitYSpacing;
}

Ref<SceneObject> AddBlock(const char* name, const Ref<SceneObject>& lane, Vec2 middle, Vec2 size) {
    static const auto plain = Sprite::Of(Texture::White());
    auto block = SceneObject::Create(name, lane);
    block->transform.SetLocalPosition(middle);
    auto picture = block->Add<SpriteRenderer>();
    picture->SetSprite(plain);
    picture->SetColor(groundColor);
    picture->SetMode(SpriteRenderer::Mode::Sliced, size);
    return block;
}

// In the order of the catalogue.
std::vector<std::string> ChosenUnits(const Params& params) {
    std::vector<std::string> chosen;
    const auto& wanted = params.unitIdsToSpawn;
    for (const auto& unit : UnitsHolder::Instance()->units) {
        if (wanted && std::ranges::count(*wanted, unit->cardID) == 0) continue;
        chosen.push_back(unit->cardID);
        if (!wanted) break;
    }
    return chosen;
}

Ref<UnitData> OwnCopy(Agent& agent, const UnitData& usual, const UnitBalanceOverride& numbers) {
    auto own = agent.Get<OwnUnitData>();
    if (!own) own = agent.Object()->Add<OwnUnitData>();
    own->data = usual;
    if (auto& shot = own->data.projectileData) shot = std::make_shared<ProjectileData>(*shot);
    numbers.ApplyToUnitData(own->data);
    return &own->data;
}

// A castle is built with its garrison, whom nobody needs here.
void BuildWithoutUnits(CastleMaker& maker) {
    auto rosters = UnitsController::Instance();
    const size_t before = rosters ? rosters->enemyUnits.size() : 0;
    maker.Build(true, false);
    for (; rosters && rosters->enemyUnits.size() > before; rosters->enemyUnits.pop_back())
        Destroy(Ref(rosters->enemyUnits.back()->Object()));
}

}  // namespace

void UnitDestructionTestingGroundsRunner::Run(const Params& params) {
    if (auto panels = PanelController::Instance()) panels->CloseSinglePanel<MenuPanel>();
    if (root) Destroy(root);
    root = SceneObject::Create("[UnitDestructionTestingGrounds_Root]", Object());
    lastParams = Buildable(params);
    std::vector<Lane> lanes;
    for (const std::string& unit : ChosenUnits(*lastParams)) lanes.push_back(AddLane(unit, int(lanes.size())));
    harness->SetCameraOffsets(params.cameraOffsetX, params.cameraOffsetY);
    harness->SetLanes(std::move(lanes));
}

void UnitDestructionTestingGroundsRunner::RefreshSelectedUnits(std::vector<std::string> unitIds) {
    if (!lastParams) return;
    Params params = *lastParams;
    params.unitIdsToSpawn = std::move(unitIds);
    Run(params);
}

UnitDestructionTestingGroundsLane UnitDestructionTestingGroundsRunner::AddLane(const std::string& cardID, int index) {
    auto lane = SceneObject::Create(Format("Lane_{0:00}_{1}", index, cardID), root);
    lane->transform.SetLocalPosition({float(index) * SpacingOf(*lastParams), 0, 0});
    AddGround(lane);
    return {lane, AddUnit(cardID, lane), AddCastle(lane)};
}

void UnitDestructionTestingGroundsRunner::AddGround(const Ref<SceneObject>& lane) const {
    const Params& params = *lastParams;
    const Vec2 size{params.groundWidth, params.groundHeight};
    auto ground = AddBlock("Ground", lane, {0, -params.groundYBelowLane}, size);
    ground->layer = Layers::Ground;
    ground->Add<BoxCollider>()->SetBox({}, size);
    const float top = params.groundHeight / 2 - params.groundYBelowLane, height = params.unitY - top;
    if (height > 0) AddBlock("Post", lane, {params.unitX, top + height / 2}, {postWidth, height});
}

Ref<Agent> UnitDestructionTestingGroundsRunner::AddUnit(const std::string& cardID, const Ref<SceneObject>& lane) const {
    const auto figure = UnitsHolder::Instance()->GetUnitDataById(cardID)->unitPrefab;
    if (!figure) return nullptr;
    auto unit = Instantiate(figure, lane);
    unit->transform.SetLocalPosition({lastParams->unitX, lastParams->unitY, 0});
    auto agent = unit->Get<Agent>();
    agent->Init(PlayingSide::Player, CardData(cardID, std::max(lastParams->unitLevel - 1, 0)));
    ApplyBalanceOverrides(*agent);
    return agent;
}

Ref<SceneObject> UnitDestructionTestingGroundsRunner::AddCastle(const Ref<SceneObject>& lane) const {
    const Params& params = *lastParams;
    auto maker = addEnemyCastle(lane->transform.ToWorld({params.castleX, 0, 0}).XY())->castleMaker;
    auto movement = maker->GetInParents<CastleMovement>();
    movement->SetEnabled(false);
    movement->Object()->SetParent(lane);
    maker->generateDestructable = true;
    maker->InitRefs();
    maker->grid = UnitDestructionTestingGroundsCastleGridBuilder::BuildGrid(
        params.castleWidthChunks, params.castleHeightChunks, params.castleTier);
    BuildWithoutUnits(*maker);
    return movement->Object();
}

void UnitDestructionTestingGroundsRunner::RegenerateCastle(Lane& lane) {
    if (!lane.laneRoot || !lastParams) return;
    if (lane.castleRoot) Destroy(lane.castleRoot);
    lane.castleRoot = AddCastle(lane.laneRoot);
}

void UnitDestructionTestingGroundsRunner::ApplyBalanceOverrides(Agent& agent) {
    const auto usual = UnitsHolder::Instance()->GetUnitDataById(agent.unitData->cardID);
    const UnitBalanceOverride* numbers = Balance::GetOverride(usual->cardID);
    if (!numbers && agent.unitData == usual) return;
    agent.unitData = numbers ? OwnCopy(agent, *usual, *numbers) : usual;
    agent.agentHealth->SetUpHealth(agent.MaxHealth(), false);
}

void UnitDestructionTestingGroundsRunner::ReapplyBalanceOverrides() {
    for (const Lane& lane : harness->lanes)
        if (lane.unit) ApplyBalanceOverrides(*lane.unit);
}

void UnitDestructionTestingGroundsRunner::InitLevelsForSpawnedUnits(int displayLevel) {
    if (lastParams) lastParams->unitLevel = displayLevel;  // also of those who come next
    for (const Lane& lane : harness->lanes) {
        if (!lane.unit) continue;
        lane.unit->level = std::max(displayLevel - 1, 0);
        lane.unit->shotsLeft = lane.unit->unitData->startingShotsLeft;
        lane.unit->agentHealth->SetUpHealth(lane.unit->MaxHealth(), false);
    }
}
