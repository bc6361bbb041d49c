#include "engine/math/direction.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/shots/kinds.h"

namespace {

// Flies over the castle, turns back behind it, and strikes from there.
class Boomerang : public Projectile {
    bool triggeredBoomerang = false;

    bool HasFlownAway(const Field& field) const override {
        constexpr float beforeCastle = 5;
        if (!triggeredBoomerang) return Projectile::HasFlownAway(field);
        const float x = Place().Position().x;
        return playingSide == PlayingSide::Player ? x < field.enemyX.x - beforeCastle
                                                  : x > field.playerX.y + beforeCastle;
    }

    bool Fly() override {
        if (!triggeredBoomerang && HasLeftCastlesBehind()) Start(TurnBack());
        return true;
    }

    bool HasLeftCastlesBehind() const {
        auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
        if (!player || !enemy) return false;
        const Vec2 playerX = player->GetMinMaxX(), enemyX = enemy->GetMinMaxX();
        const float x = Place().Position().x;
        return x > std::max(playerX.y, enemyX.y) || x < std::min(playerX.x, enemyX.x);
    }

    Routine TurnBack() {
        constexpr float seconds = 0.85f;
        triggeredBoomerang = true;
        const Vec2 velocity = rb->Velocity();
        const float halfTurn = playingSide == PlayingSide::Enemy ? 180 : -180;
        for (float elapsed = 0; elapsed < seconds; elapsed += Time::Delta()) {
            if (detectedHit) co_return;
            rb->SetVelocity(Turned(velocity, elapsed / seconds * halfTurn));
            co_await NextFrame();
        }
    }
};

}  // namespace

Ref<Projectile> AddBoomerang(Ref<SceneObject> shot) { return shot->Add<Boomerang>(); }
