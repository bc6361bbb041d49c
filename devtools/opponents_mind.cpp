#include "devtools/opponents_mind.h"

#include "engine/object/scene_object.h"
#include "field/bots/enemy_aim_controller.h"
#include "field/bots/human_like_aim_controller.h"

namespace {

constexpr int inFrontOfAll = 1000;
constexpr double secondsOfTouches = 3;

}  // namespace

void OpponentsMind::OnFrame() {
    used = 0;
    DrawShot();
    DrawTouches();
    for (size_t i = used; i < dots.size(); ++i) dots[i]->Object()->SetActive(false);
}

void OpponentsMind::OnDisabled() {
    for (const auto& dot : dots) dot->Object()->SetActive(false);
}

void OpponentsMind::DrawShot() {
    const auto aim = EnemyAimController::Instance();
    if (!aim) return;
    const int closest = aim->GetClosestPointToTarget();
    for (int i = 0; const Vec2 point : aim->trajectoryPoints)
        Dot(point, 0.6f, i++ == closest ? Color::Hex(0xFF0000) : Color::White());
}

void OpponentsMind::DrawTouches() {
    for (const auto& log : Ravelok::HumanLikeBots::HumanLikeAimController::BlockSamplingLogs()) {
        if (Time::Now() - log.timestamp > secondsOfTouches) continue;
        for (const auto& touch : log.hits) Dot(touch.at, 1, touch.isHit ? Color::Hex(0x40FF40) : Color::Hex(0xFF8000));
    }
}

void OpponentsMind::Dot(Vec2 place, float size, Color color) {
    if (used == dots.size()) {
        auto& made = dots.emplace_back(SceneObject::Create("Dot", Object())->Add<SpriteRenderer>());
        made->SetSprite(Sprite::Find("projectiles/aim_dot"));
        made->sortingLayer = made->order = inFrontOfAll;
    }
    const auto& dot = dots[used++];
    dot->Object()->SetActive(true);
    dot->Place().SetPosition(place);
    dot->Place().SetLocalScale(Vec3::One() * size);
    dot->SetColor(color);
}
