#include "field/combat/shots/kinds.h"

namespace {

// One of the eight that a spike lets go. Those that miss the castle are soon forgotten.
class SpikeHelper : public Projectile {
    Vec2 start;

    void OnLaunched() override { start = Place().Position().XY(); }

    bool HasFlownAway(const Field& field) const override {
        constexpr float free = 3, aboveCastles = 8, fromCastle = 2;
        const Vec2 at = Place().Position().XY();
        const bool isBehind = playingSide == PlayingSide::Player ? at.x < field.playerX.y + fromCastle
                                                                 : at.x > field.enemyX.y - fromCastle;
        return (Distance(at, start) > free && (at.y > field.top + aboveCastles || isBehind)) ||
               Projectile::HasFlownAway(field);
    }
};

}  // namespace

Ref<Projectile> AddSpikeHelper(Ref<SceneObject> shot) { return shot->Add<SpikeHelper>(); }
