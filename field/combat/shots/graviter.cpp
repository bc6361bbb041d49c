#include "field/combat/shots/kinds.h"

namespace {

// Falls upwards, and is gone soon after it has passed the castles' tops.
class Graviter : public Projectile {
    bool HasFlownAway(const Field& field) const override {
        return Place().Position().y > field.top + 4 || Projectile::HasFlownAway(field);
    }
};

}  // namespace

Ref<Projectile> AddGraviter(Ref<SceneObject> shot) { return shot->Add<Graviter>(); }
