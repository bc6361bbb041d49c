#include "field/castle/damage/tower_generator.h"

#include <algorithm>
#include <limits>

#include "engine/draw/renderers.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/sprite_merger_test.h"

namespace {

constexpr int level = 1;  // of all its blocks, counted from 0
constexpr int floorsAboveCastles = 2;
constexpr float sideTowerX = 0.874f;
constexpr Color shadow = Color::Hex(0x2E2842);  // times a picture's own colours: its bricks can just be made out

}  // namespace

void TowerGenerator::OnStarted() { holder->SetActive(false); }

void TowerGenerator::GenerateTower() {
    constexpr float unlimited = std::numeric_limits<float>::infinity();
    minX = unlimited, maxX = -unlimited;
    minY = Place().Position().y - 1, maxY = -unlimited;
    int top = floorsAboveCastles;
    if (auto battle = BattleController::Instance())
        for (const auto& castle : battle->castles)
            top = std::max(top, castle->Get<CastleMaker>()->GetCastleHeight() + floorsAboveCastles);

    holder->SetActive(true);
    for (const auto& child : holder->Children()) Destroy(child);
    for (int floor = 0; floor <= top; ++floor) AddFloor(floor, top);
    const int shift = Random::Range(0, 999);
    for (int floor = 1; floor < top; ++floor)
        if (Random::Range(0.f, 100.f) >= 10) AddSideTower(floor, (floor + shift) % 2 == 1);
    After(0.05, [this] { BuildTheRest(); });
}

void TowerGenerator::AddFloor(int floor, int top) {
    auto art = CastleBuildElements::Instance();
    const std::string name = "0, " + std::to_string(floor);
    const Vec2 place{0, float(floor)};
    const auto block = Add(holder, name, place, 1, art->At(art->towers, level), -5);
    AddPowerUp(block->transform.Position());
    maxY = std::max(maxY, block->transform.Position().y + 7);
    if (Random::Range(0.f, 100.f) > 35 || floor == top)
        Add(holder, "Window: " + name, place, 0.7f, art->At(art->window, level), -4);
    if (floor == top)
        AddRoof(holder, float(floor));
    else if (floor == 0)
        Add(holder, "Door: " + name, {0, -0.14f}, 1, art->door, -4);
}

// Never the same on two floors in a row.
void TowerGenerator::AddPowerUp(Vec3 place) {
    const int kinds = int(powerUps.size());
    if (kinds == 0) return;
    int chosen = Random::Range(0, kinds);
    while (kinds > 1 && chosen == previousPowerUp) chosen = Random::Range(0, kinds);
    previousPowerUp = chosen;
    Instantiate(powerUps[size_t(chosen)], place, {}, Ref<SceneObject>(Object()));
}

void TowerGenerator::AddSideTower(int floor, bool isRight) {
    using enum AttachDirection;
    auto art = CastleBuildElements::Instance();
    const std::string name = "0, " + std::to_string(floor);
    const Vec2 place{isRight ? sideTowerX : -sideTowerX, float(floor) + Random::Range(-0.25f, 0.25f)};
    const auto wall = art->GetSpriteElement({isRight ? left : right, up}, WallType::wall, level);
    const auto tower = Add(holder, name, place, 0.75f, wall, -5);
    AddRoof(tower, 0);
    Add(tower, "Small Window: " + name, {0, 0.1f}, 0.35f, art->At(art->smallWindow, level), -4);
    const float x = tower->transform.Position().x;
    minX = std::min(minX, x - 2), maxX = std::max(maxX, x + 2);
}

void TowerGenerator::AddRoof(const Ref<SceneObject>& parent, float height) {
    auto art = CastleBuildElements::Instance();
    Add(parent, "Lower Roof", {0, height + 0.7f}, 1, art->At(art->specialToppers, level), -3);
    Add(parent, "Roof", {0, height + 1.4f}, 1, roofSprite, -3);
}

Ref<SceneObject> TowerGenerator::Add(const Ref<SceneObject>& parent, const std::string& name, Vec2 position,
                                     float scale, std::shared_ptr<const Sprite> sprite, int order) {
    auto picture = SceneObject::Create(name, parent)->Add<SpriteRenderer>();
    picture->Place().SetLocalPosition(position);
    picture->Place().SetLocalScale({scale, scale, 1});
    picture->SetSprite(std::move(sprite));
    picture->order = order;
    return picture->Object();
}

void TowerGenerator::BuildTheRest() {
    AddSilhouette();
    if (auto baker = holder->Get<SpriteMergerTest>()) baker->CombineNow();
}

// It stays when the tower has been shot away.
void TowerGenerator::AddSilhouette() {
    auto copy = Instantiate(holder, Object());
    if (auto baker = copy->Get<SpriteMergerTest>()) Destroy(Ref<Component>(baker));
    for (const auto& picture : copy->GetAllInChildren<SpriteRenderer>(SceneObject::Inactive::Included)) {
        picture->SetColor(shadow);
        picture->order -= 10;
    }
}
