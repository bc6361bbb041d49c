/*
 * Builds a chain of gears along the ground and lays a platform between each gear and the one
 * before it. PrepareLevel finds the ground with rays when the level wakes. After that OnFrame
 * first moves the gears outside the calm zone and then fits all platforms to them, so that no
 * platform lags a frame behind its gears.
 */
#include "field/battlefield/moving_level.h"

#include "engine/math/perlin.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "field/battle/battle_controller.h"
#include "field/castle/castle_manager.h"

void MovingLevelGear::OnWoken() {
    startingY = Place().Position().y;
    xPos = Random::Range(0.f, 999999.f);
    SetPosition();
}

void MovingLevelGear::SetPosition() {
    // A double is needed here: near 999999 a float moves in steps of 0.0625, while a frame at 60
    // per second adds only about 0.0017. A gear that isn't called keeps its xPos, so it goes on
    // later without a jump.
    float wave = float(PerlinNoise(xPos * double(frequency), 0)) * ySize;
    Place().SetPosition({Place().Position().x, startingY + groundOffset + wave});
    xPos += double(Time::Delta() * speed);
}

void MovingLevelPlatform::OnWoken() {
    startingScale = Place().LocalScale();
    collider = Get<BoxCollider>();
}

void MovingLevelPlatform::SetPosition() {
    Vec2 left = leftGear->transform.Position().XY(), right = rightGear->transform.Position().XY();
    Place().SetPosition((left + right) / 2);
    Place().SetRight(right - left);
    Vec2 size{Distance(left, right), 1.5f};
    for (const auto& picture : {spriteRenderer, turf})
        if (picture) picture->SetMode(SpriteRenderer::Mode::Sliced, size);
    // The collider is set anew only when the length has changed.
    if (collider && collider->Size() != size) collider->SetBox({}, size);
}

void MovingLevel::OnWoken() {
    PrepareLevel();
    BattleController::onEnded.Add(this, [this](bool) { SetEnabled(false); });
}

void MovingLevel::PrepareLevel() {
    for (float x = bounds.x; x < bounds.y; x += checkWidth) {
        auto ground = Physics::Ray({x, checkY}, {0, -1}, Physics::Unlimited, layerMask);
        // Where the ray finds no ground there is no gear, and the next platform spans the gap. The
        // default bounds and width try x from -100 to 90, thus at most 20 gears and 19 platforms.
        // checkWidth must be above zero for the loop to end.
        if (!ground) continue;
        Ref<SceneObject> self = Object();
        auto gear = Instantiate(movingGearGO, ground->point, {}, self)->Get<MovingLevelGear>();
        movingGears.push_back(gear);
        if (movingGears.size() < 2) continue;
        auto platform = Instantiate(movingPlatformGO, ground->point, {}, self)->Get<MovingLevelPlatform>();
        platform->leftGear = movingGears[movingGears.size() - 2]->Object();
        platform->rightGear = gear->Object();
        if (platform->turf) platform->turf->SetColor(grass);
        platform->SetPosition();
        movingPlatforms.push_back(platform);
    }
}

void MovingLevel::OnFrame() {
    auto battle = BattleController::Instance();
    // This empty range holds no gear, so all move unless a castle is found below.
    Vec2 calm{INFINITY, -INFINITY};
    if (battle && !battle->isFirstTime && size_t(battle->currentPlayerIndex) < battle->castles.size()) {
        Vec2 castle = battle->castles[size_t(battle->currentPlayerIndex)]->GetMinMaxX();
        // The margin is wider than one gap, so both gears of a platform under the castle's edge
        // rest. A castle from -5 to 5 with a width of 10 calms everything between -16 and 16.
        calm = {castle.x - checkWidth - 1, castle.y + checkWidth + 1};
    }
    for (const auto& gear : movingGears) {
        float x = gear->Place().Position().x;
        if (x <= calm.x || x >= calm.y) gear->SetPosition();
    }
    for (const auto& platform : movingPlatforms) platform->SetPosition();
}
