#include "home/progression/cards/unit_preview_stage.h"

#include <algorithm>

#include "engine/draw/renderers.h"
#include "engine/math/direction.h"
#include "engine/motion/transform_tweens.h"
#include "engine/particles/particle_system.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/unit_animation_manager.h"
#include "player/catalogue/projectile_data.h"

namespace {

constexpr float rest = 0.9f, flight = 0.85f, height = 2.6f;
constexpr int mostShots = 8;
constexpr float actorSize = 1.9f, shotSize = 1.6f;

// Apart from chance that decides battles.
float Scatter(int shot, float width) { return width * (float(shot * 7 % 5) / 4 - 0.5f); }

}  // namespace

void UnitPreviewStage::Play(Ref<UnitData> unitData) {
    Stop();
    Object()->SetActive(true);
    unit = unitData;
    hasShownAll = false;
    auto figure = Instantiate(unit->unitPrefab, actorPlace);
    figure->transform.SetLocalPosition(Vec3());
    figure->transform.SetLocalScale(Vec3::One() * actorSize);
    actor = figure->Get<Agent>();
    actor->MenuInit(unit);
    Start(Perform());
}

void UnitPreviewStage::Stop() {
    StopAllRoutines();
    for (const auto& ball : flying)
        if (ball) Destroy(ball);
    flying.clear();
    if (actor) Destroy(Ref<SceneObject>(actor->Object()));
    Object()->SetActive(false);
}

Routine UnitPreviewStage::Perform() {
    const ProjectileData& data = *unit->projectileData;
    const int shots = std::clamp(data.amount, 1, mostShots);
    const auto original = data.gObject ? data.gObject->GetInChildren<SpriteRenderer>(SceneObject::Inactive::Included)
                                       : Ref<SpriteRenderer>();
    while (true) {
        co_await Seconds(rest);
        if (actor->unitAnimationManager) actor->unitAnimationManager->OnShoot();
        std::erase_if(flying, [](const auto& ball) { return !ball; });
        for (int i = 0; i < shots; ++i) {
            auto ball = Instantiate(shot, Object());
            ball->transform.SetPosition(muzzle->transform.Position());
            ball->transform.SetLocalScale(Vec3::One() * shotSize);
            if (original && original->GetSprite()) ball->Get<SpriteRenderer>()->SetSprite(original->GetSprite());
            flying.push_back(ball);
            const Vec2 aim = wall->transform.Position().XY() + Vec2(Scatter(i, 0.8f), 1.2f + Scatter(i + 2, 1.4f));
            Start(Fly(ball, aim));
            co_await Seconds(std::max(data.timeBetweenSpawn, 0.08f));
        }
        co_await Seconds(flight + rest);
        hasShownAll = true;
    }
}

Routine UnitPreviewStage::Fly(Ref<SceneObject> ball, Vec2 target) {
    const Vec2 from = ball->transform.Position().XY();
    const float z = ball->transform.Position().z;
    Vec2 last = from;
    for (float time = 0; time < flight; time += Time::Delta()) {
        const float way = time / flight;
        const Vec2 at = from + (target - from) * way + Vec2(0, 4 * height * way * (1 - way));
        ball->transform.SetPosition({at.x, at.y, z});
        if (at != last) ball->transform.SetLocalAngle(AngleOf(at - last));
        last = at;
        co_await NextFrame();
    }
    Destroy(ball);
    Hit(target);
}

void UnitPreviewStage::Hit(Vec2 at) {
    const Vec3 place = blast->Place().Position();
    blast->Place().SetPosition({at.x, at.y, place.z});
    blast->Place().SetLocalScale(Vec3::One() * std::clamp(unit->projectileData->explosionRadius, 0.6f, 2.2f));
    blast->Play();
    Tweens::Complete(wall);
    Tweens::ShakePosition(wall, Vec2(0.16f, 0.06f), 0.25f, 14);
}
