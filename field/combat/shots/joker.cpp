#include "field/combat/shots/joker_projectile_helper.h"
#include "field/combat/shots/kinds.h"

namespace {

// A playing card that shows how many of them fly: one, three or five.
class Joker : public Projectile {
    void Dress(Ref<SpriteRenderer> picture) override {
        auto cards = Object()->Add<JokerProjectileHelper>();
        cards->spriteRend = picture;
        for (const char* card : {"projectiles/card_1", "projectiles/card_3", "projectiles/card_5"})
            cards->projectileSprites.push_back(Sprite::Find(card));
    }

    void JoinVolley(int, int count) override {
        Get<JokerProjectileHelper>()->SetProjectile(count == 3 ? 1 : count == 5 ? 2 : 0);
    }
};

}  // namespace

Ref<Projectile> AddJoker(Ref<SceneObject> shot) { return shot->Add<Joker>(); }
