#include "field/castle/castle_maker.h"

#include <algorithm>

#include "core/game_settings.h"
#include "engine/base/log.h"
#include "engine/draw/renderers.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/layers.h"
#include "field/battle/battle_controller.h"
#include "field/battle/items/helper_items_controller.h"
#include "field/battle/roster/spawn_point.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/bots/human_like_castle_builder.h"
#include "field/castle/bounds_maker.h"
#include "field/castle/castle_bottom.h"
#include "field/castle/castle_building_blocks.h"
#include "field/castle/castle_layout.h"
#include "field/castle/castle_manager.h"
#include "field/castle/castle_save.h"
#include "field/castle/castle_upgrade_data.h"
#include "field/castle/damage/combine_child_sprite_renderers.h"
#include "field/castle/damage/sprite_merger_test.h"
#include "field/castle/drive/castle_movement.h"
#include "field/castle/enemy_castle.h"
#include "player/lessons/tutorial_controller.h"
#include "player/utilities/utilities_controller.h"
#include "ui/vibrations_controller.h"

using Ravelok::HumanLikeBots::HumanLikeCastleBuilder;
using Cell = CastleGrid::Cell;
using Picture = std::shared_ptr<const Sprite>;

namespace {

constexpr float rimScale = 1.015f;
constexpr int rimOrder = -8;
constexpr int baseOrder = 3;  // in front of the walls, whose feet it hides
constexpr int frostOrder = 10;
constexpr int scaffoldingOrder = 20;
constexpr float growingSeconds = 0.4f;
constexpr float dropHeight = 0.9f;   // of what stands on a new block
constexpr float tileReach = 0.375f;  // from the middle of a block to its outermost tiles
constexpr float tileSpacing = 0.25f;

std::string NameOf(Cell cell) { return std::to_string(cell.column) + ", " + std::to_string(cell.row); }

void DestroyChildren(const Ref<SceneObject>& parent) {
    if (!parent) return;
    const auto children = parent->Children();
    std::for_each(children.rbegin(), children.rend(), [](const auto& child) { Destroy(child); });
}

Ref<SpriteRenderer> AddPicture(const Ref<SceneObject>& parent, const std::string& name, Vec2 position,
                               const Picture& sprite, int order = 0) {
    auto picture = SceneObject::Create(name, parent)->Add<SpriteRenderer>();
    picture->Place().SetLocalPosition(position);
    picture->Object()->layer = parent->layer;
    picture->SetSprite(sprite);
    picture->order = order;
    return picture;
}

}  // namespace

Ref<CastleMaker> CastleMaker::Of(PlayingSide side) {
    auto battle = BattleController::Instance();
    auto castle = battle ? battle->castles[size_t(side)] : nullptr;
    return castle ? castle->castleMaker : nullptr;
}

PlayingSide CastleMaker::Side() const { return castleManager ? castleManager->playingSide : PlayingSide::Player; }

void CastleMaker::InitRefs() {
    spawnPoints.clear();
    interiorPieces.clear();
    castleMovement = GetInParents<CastleMovement>();
    castleManager = Get<CastleManager>();
    grid = MakeGrid();
    if (grid.IsEmpty()) Log::Error("CastleBuilder: grid is null / empty!");
    initedRefs = true;
}

CastleGrid CastleMaker::MakeGrid() const {
    const bool isEnemy = Side() == PlayingSide::Enemy;
    auto tutorial = TutorialController::Instance();
    if (auto profile = EnemyCastle::HumanLikeProfile();
        isEnemy && profile && tutorial && !tutorial->AreBattlesStaged()) {
        if (profile->castleGrid.empty()) HumanLikeCastleBuilder::BuildCastle(*profile);
        return CastleGrid::FromRows(profile->castleGrid, CastleBuildElements::Levels());
    }
    if (const auto saved = CastleSave::Load()) return isEnemy ? EnemyCastle(*saved).Grid() : *saved;
    if (!isEnemy) CastleSave::Save(CastleGrid::NewGame());
    return CastleGrid::NewGame();
}

void CastleMaker::Build(bool buildInterior, bool canShowScafolding) {
    if (inBuildingProcess) return Log::Info("Castle is building can not rebuilding");
    if (!buildInterior && std::exchange(alreadyBuilt, true)) return;
    inBuildingProcess = true;
    Log::Guard("Building a castle", [&] {
        if (!initedRefs) InitRefs();
        if (buildInterior) {
            BuildAnew(canShowScafolding);
        } else {
            HideScafolding();
            if (Side() == PlayingSide::Player) EquipWheel();
        }
        FinishBuild();
    });
    inBuildingProcess = false;
}

void CastleMaker::BuildAnew(bool canShowScafolding) {
    Clear();
    grid.MarkRoofs();
    wideAmount = grid.GroundWidth();
    gridCenterX = grid.MiddleColumn();
    PlaceItemSlots();
    if (castleMovement) castleMovement->ClearWheelPoints();
    if (canShowScafolding) onShowWorks(*this);

    auto art = CastleBuildElements::Instance();
    const CastleLayout layout(grid, Side(), art.Get());
    for (size_t i = 0; i < layout.pieces.size(); ++i) AddPiece(layout, i);
    AddBounds(layout);
    addedAtIndex = {-1000, 1000};
    FinishBase(AddBase());
    for (Cell cell : grid.Blocks()) AddInterior(cell);
    EquipWheel();

    OrderSpawnPoints();
    SpawnUnits();
    if (auto blocks = CastleBuildingBlocks::Instance())
        InteriorTiles(InteriorTiles::BuildGridAuto(interiorPieces)).Paint(blocks->interiorSprites);
}

void CastleMaker::Clear() {
    auto units = UnitsController::Instance();
    if (holder->ChildCount() > 0 && units) units->RemoveAllUnits();
    for (const auto& parent : {holder, freezeHolder, interiorHolder, bgsHolder, castleBottomHolder})
        DestroyChildren(parent);
    HideScafolding();
    spawnPoints.clear();
    interiorPieces.clear();
    bounds.clear();
    castleBlocksAmount = 0;
    if (!castleManager) return;
    castleManager->chunkTransforms.clear();
    castleManager->bottomChunkTransforms.clear();
    castleManager->tempMinMaxX = {std::numeric_limits<float>::infinity(), -std::numeric_limits<float>::infinity()};
}

void CastleMaker::HideScafolding() { DestroyChildren(scafoldingHolder); }

// The first slot lies towards the opponent.
void CastleMaker::PlaceItemSlots() const {
    if (!castleManager || castleManager->itemSlots.size() < 2) return;
    const float forward = Forward(Side());
    castleManager->itemSlots[0]->transform.SetLocalPosition({forward, -offsetHeightHelperItem, 0});
    castleManager->itemSlots[1]->transform.SetLocalPosition({-forward, -offsetHeightHelperItem, 0});
}

void CastleMaker::AddScaffolding(Vec2 cell) {
    auto art = CastleBuildElements::Instance();
    if (!scafoldingHolder || !art) return;
    AddPicture(scafoldingHolder, NameOf(Cell::At(cell)), PositionOf(Cell::At(cell)), art->scafolding, scaffoldingOrder);
}

void CastleMaker::AddPiece(const CastleLayout& layout, size_t index) {
    const CastleLayout::Piece& piece = layout.pieces[index];
    const bool isWindow = piece.kind == CastleLayout::Piece::Window;
    auto picture = AddPicture(holder, (isWindow ? "WINDOW: " : "") + NameOf(piece.cell), piece.position, piece.sprite,
                              piece.order);
    picture->Place().SetLocalScale({piece.scale, piece.scale, 1});
    Grow(picture->Object(), piece.cell);
    if (piece.rim) {
        auto rim = AddPicture(bgsHolder, NameOf(piece.cell), piece.position, piece.rim, rimOrder);
        rim->Place().SetLocalScale(Vec3::One() * rimScale);
        rim->SetColor(Color::Black());
        if (auto blocks = CastleBuildingBlocks::Instance()) rim->material = blocks->customMaterial;
        Grow(rim->Object(), piece.cell);
    }
    if (piece.kind != CastleLayout::Piece::Block) return;

    if (grid.HasBlock(piece.cell)) ++castleBlocksAmount;
    if (piece.cell == Cell::At(addedAtIndex)) {
        const float up = piece.cell.row >= 2 ? 1 : 0;
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::buildDust2, picture->Place().Position() + Vec3{0, up, 0}, {});
    }
    if (!castleManager) return;
    castleManager->chunkTransforms.push_back(picture->Object());
    if (piece.cell.row == 0) castleManager->bottomChunkTransforms.push_back(picture->Object());
    Vec2& reach = castleManager->tempMinMaxX;
    const float x = picture->Place().Position().x;
    reach = {std::min(reach.x, x), std::max(reach.y, x)};
}

// A new block pops out of the dust, and whatever it carries drops onto it.
void CastleMaker::Grow(const Ref<SceneObject>& picture, Cell cell) const {
    const Cell newest = Cell::At(newestCell);
    if (cell.column != newest.column || cell.row < newest.row || Time::Now() - newestSince > growingSeconds) return;
    const Vec3 place = picture->transform.LocalPosition(), whole = picture->transform.LocalScale();
    if (cell == newest) {
        picture->transform.SetLocalScale(whole * 0.3f);
        Tweens::Scale(picture, whole, growingSeconds).Eased(Ease::OutBack, 2.6f);
    } else {
        picture->transform.SetLocalPosition(place + Vec3{0, dropHeight, 0});
        static const Curve bounce =
            Curve::Through({{0, 0}, {0.45f, 1}, {0.62f, 0.86f}, {0.8f, 1}, {0.9f, 0.97f}, {1, 1}});
        Tweens::MoveLocal(picture, place, 1.3f * growingSeconds).Eased(bounce);
    }
}

void CastleMaker::AddBounds(const CastleLayout& layout) {
    for (const CastleLayout::Bound& bound : layout.bounds) {
        bounds.push_back(SceneObject::Create("BOUND: " + NameOf(bound.cell), holder));
        bounds.back()->transform.SetLocalPosition(bound.position);
    }
}

CastleMaker::BaseEnds CastleMaker::AddBase() {
    BaseEnds ends;
    auto art = CastleBuildingBlocks::Instance();
    for (int column = 0; column < CastleGrid::size; ++column) {
        const Cell cell{column, 0};
        if (!grid.HasBlock(cell)) continue;
        const bool goesOnLeft = grid.HasBlock({column - 1, 0}), goesOnRight = grid.HasBlock({column + 1, 0});
        const bool isSpecial = (column % 2 == 1) == (Side() == PlayingSide::Player);

        Picture base, frost;
        if (art && goesOnLeft && goesOnRight)
            base = art->centerBottom, frost = art->freezeMiddle;
        else if (art && goesOnLeft)
            base = isSpecial ? art->rightBottomSpecial : art->rightBottom, frost = art->freezeRight;
        else if (art)
            base = isSpecial ? art->leftBottomSpecial : art->leftBottom, frost = art->freezeLeft;

        auto block = AddPicture(castleBottomHolder, NameOf(cell), PositionOf(cell), base, baseOrder);
        AddPicture(freezeHolder, NameOf(cell), PositionOf(cell), frost)->SetColor(Color::White().WithAlpha(0));
        if (!goesOnLeft)
            ends.left = block->Object();
        else if (!goesOnRight)
            ends.right = block->Object();

        if (!castleMovement) continue;
        castleMovement->wheelPoints.push_back(SceneObject::Create("WHEEL POINT", legsHolder));
        castleMovement->wheelPoints.back()->transform.SetLocalPosition({GridToLocalX(float(column)), -0.1f, 0});
    }
    if (auto group = freezeHolder->GetInParents<SortingGroup>()) group->order = frostOrder;
    return ends;
}

void CastleMaker::FinishBase(const BaseEnds& ends) {
    const auto localX = [](const auto& end) { return end ? end->transform.LocalPosition().x : 0; };
    const auto belowEnd = [](const auto& end) {
        const Vec2 place = end ? end->transform.Position().XY() : Vec2{};
        return Vec3{place.x, place.y - 0.3f, 0};
    };
    leftEdge->transform.SetPosition(belowEnd(ends.left));
    rightEdge->transform.SetPosition(belowEnd(ends.right));

    auto collider = SceneObject::Create("Collider", castleBottomHolder);
    collider->transform.SetLocalPosition({(localX(ends.left) + localX(ends.right)) / 2, -0.25f, 0});
    collider->transform.SetLocalScale({float(wideAmount) - 0.15f, 0.5f, 1});
    collider->tag = "CastleBottomPart";
    collider->layer = Side() == PlayingSide::Enemy ? Layers::EnemyCastle : Layers::PlayerCastle;
    bottomCollider = collider->Add<BoxCollider>();
    bottomCollider->SetBox({0, -1.9f}, {1, 4.8f});  // down to the lower half of the wheels

    auto base = castleBottomHolder->Get<CastleBottom>();
    if (!base) base = castleBottomHolder->Add<CastleBottom>();
    base->Init(Side(), frozenColor, castleMovement);

    if (!castleManager || !castleManager->movePoint) return;
    const Vec2 reach = castleManager->tempMinMaxX;
    castleManager->movePoint->transform.SetPosition(
        {Side() == PlayingSide::Enemy ? reach.x : reach.y, Place().Position().y, 0});
}

// The room behind a block. Tiles that would stick out of the castle are left away.
void CastleMaker::AddInterior(Cell cell) {
    auto art = CastleBuildingBlocks::Instance();
    if (!art || !art->fullInterior) return;
    const auto [column, row] = cell;
    const bool hangs = row > 0 && !grid.HasBlock({column, row - 1});
    const float left = grid.HasBlock({column - 1, row}) ? -tileReach : -tileReach + tileSpacing;
    const float right = grid.HasBlock({column + 1, row}) ? tileReach : tileReach - tileSpacing;
    const float bottom = -tileReach + (hangs ? 2 * tileSpacing : row == 0 ? tileSpacing : 0);

    auto room = Instantiate(art->fullInterior, interiorHolder);
    room->transform.SetLocalPosition(PositionOf(cell));
    for (const auto& child : room->Children()) {
        const Vec2 place = child->transform.LocalPosition().XY();
        if (child->name.find("SPAWN POINT") != std::string::npos) {
            auto point = child->Get<SpawnPoint>();
            if (!point) point = child->Add<SpawnPoint>();
            point->index = cell.Point();
            spawnPoints.push_back(child);
        } else if (child->name.find("IGNORE") != std::string::npos) {
            continue;
        } else if (place.x < left || place.x > right || place.y < bottom) {
            Destroy(child);
        } else {
            interiorPieces.push_back(child);
        }
    }
}

void CastleMaker::EquipWheel() const {
    auto utilities = UtilitiesController::Instance();
    if (!castleMovement) return;
    if (Side() == PlayingSide::Player) {
        if (!utilities) return;
        const auto wheel = utilities->GetEquippedWheelData();
        const int level = utilities->GetWheelSaveData(*wheel)->level - 1;
        castleMovement->SetActiveWheel(wheel, level);
        return Log::Info("equipped wheel: " + wheel->ID + ", level: " + std::to_string(level));
    }
    const auto profile = EnemyCastle::HumanLikeProfile();
    const auto chosen =
        profile && utilities && !profile->botWheelId.empty() ? utilities->GetWheelData(profile->botWheelId) : nullptr;
    if (chosen)
        castleMovement->SetActiveWheel(chosen, profile->botWheelLevel);
    else if (castleMovement->activeWheel)
        castleMovement->SetActiveWheel(castleMovement->activeWheel, 0);
}

void CastleMaker::FinishBuild() {
    onBuilt();
    if (generateDestructable) TriggerBuildCastleDestructible();
    if (auto items = HelperItemsController::Instance()) items->RebuildItems();
    auto camera = CameraController::Instance();
    if (camera && Side() == PlayingSide::Player) camera->CastlePosition(castleManager, 0.1f, 3);
}

void CastleMaker::TriggerBuildCastleDestructible() {
    BuildUpgradeDatas();
    if (auto baker = GetInChildren<SpriteMergerTest>()) baker->CombineNow();
    if (bottomPartCombiner) bottomPartCombiner->Combine();
}

// A tower's roof is twice as high as a block.
void CastleMaker::BuildUpgradeDatas() {
    if (!castleUpgradeDataGO || !castleUpgradeDataHolder) return;
    DestroyChildren(castleUpgradeDataHolder);
    for (int column = 0; column < CastleGrid::size; ++column)
        for (int row = 0; row < CastleGrid::size; ++row) {
            const Cell cell{column, row};
            if (grid.At(cell) == CastleGrid::empty) continue;
            const bool isRoof = !grid.HasBlock(cell);
            auto mark = Instantiate(castleUpgradeDataGO, castleUpgradeDataHolder);
            mark->transform.SetLocalPosition(PositionOf(cell) + Vec2{0, isRoof ? 0.5f : 0});
            mark->transform.SetLocalScale({0.95f, isRoof ? 1.95f : 0.95f, 0.95f});
            mark->Get<CastleUpgradeData>()->index = grid.At(isRoof ? Cell{column, row - 1} : cell) - 1;
        }
}

std::vector<Vec2> CastleMaker::WhereCanAddElement() const {
    std::vector<Vec2> points;
    for (Cell cell : grid.WhereCanAdd()) points.push_back(cell.Point());
    return points;
}

std::vector<Vec3> CastleMaker::WhereCanUpgrade() const {
    std::vector<Vec3> points;
    for (Cell cell : grid.WhereCanUpgrade(CastleBuildElements::Levels()))
        points.push_back({cell.Point(), float(grid.At(cell))});
    return points;
}

void CastleMaker::AddPartAtIndex(Vec2 point) {
    grid.Set(Cell::At(point), 1);
    SaveGrid(point);
}

void CastleMaker::UpgradeElement(Vec2 point) {
    grid.Set(Cell::At(point), grid.At(Cell::At(point)) + 1);
    SaveGrid(point);
}

void CastleMaker::SaveGrid(Vec2 changed) {
    addedAtIndex = newestCell = changed;
    newestSince = Time::Now();
    VibrationsController::VibrateSoft();
    grid.ClearRoofs();
    CastleSave::Save(grid);
}

int CastleMaker::GetSmallesUpgradeLevel() const {
    int least = 999;
    for (Cell cell : grid.Blocks()) least = std::min(least, grid.At(cell));
    return least;
}

bool CastleMaker::HasUpgradeableCastleBlocks() const { return !grid.WhereCanUpgrade(5).empty(); }

std::optional<Vec2> CastleMaker::GetRandomUpgradeableCastleBlock() const {
    const std::vector<Cell> cells = grid.WhereCanUpgrade(5);
    if (!cells.empty()) return GetRandom(cells).Point();
    Log::Warning("No eligible castle blocks found to upgrade!");
    return {};
}

int CastleMaker::CountBuiltPartsInCastle() const {
    int sum = 0;
    for (int column = 0; column < CastleGrid::size; ++column)
        for (int row = 0; row < CastleGrid::size; ++row) sum += grid.At({column, row});
    return sum;
}

int CastleMaker::GetCastleRealWidth() const { return grid.GroundWidth(); }
int CastleMaker::GetCastleHeight() const { return grid.HighestRow(); }
int CastleMaker::GetCastleRegular() const { return GetCastleChunks() - GetCastleRealWidth(); }
int CastleMaker::GetCastleChunks() const { return int(grid.Blocks().size()); }

int CastleMaker::GetSumOfUpgrades() const {
    int sum = 0;
    for (Cell cell : grid.Blocks()) sum += cell.row > 0 ? grid.At(cell) - 1 : 0;
    return sum;
}

float CastleMaker::GetAverageUpgradeLevel() const {
    return float(GetSumOfUpgrades()) / float(std::max(GetCastleRegular(), 1));
}

int CastleMaker::GetBottomPartAverageUpgradeLevel() const {
    int sum = 0;
    for (Cell cell : grid.Blocks()) sum += cell.row == 0 ? grid.At(cell) - 1 : 0;
    return grid.GroundWidth() > 0 ? RoundToInt(double(sum) / grid.GroundWidth()) : 0;
}

Vec2 CastleMaker::GetMinMaxX() const { return castleManager ? castleManager->GetMinMaxX() : Vec2{}; }

float CastleMaker::GetWorldWidth() const { return GetMinMaxX().y - GetMinMaxX().x + 1; }

float CastleMaker::GetWorldHeight() const {
    const Vec2 reach = castleManager ? castleManager->GetMinMaxY() : Vec2{};
    return reach.y - reach.x + 1;
}

Vec3 CastleMaker::GetMidPosition() const {
    const Vec2 x = GetMinMaxX(), y = castleManager ? castleManager->GetMinMaxY() : Vec2{};
    return {(x.x + x.y) / 2, (y.x + y.y) / 2, Place().Position().z};
}

Vec3 CastleMaker::GetMidPositionAnchoredBottom() const {
    if (!castleManager || castleManager->itemSlots.size() < 2) return {};
    const auto& slots = castleManager->itemSlots;
    const Vec3 middle = (slots[0]->transform.Position() + slots[1]->transform.Position()) / 2;
    return {middle.XY(), Place().Position().z};
}

Ref<BoxCollider> CastleMaker::GetCastleBounds() const {
    auto maker = Get<BoundsMaker>();
    return maker ? maker->GetBoxCollider2D() : bottomCollider;
}
