#include "engine/math/random.h"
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

// The player draws one of the three cards, and sees which. Nobody sees an opponent draw: theirs are any number up to
// five. That is about as many on the whole, but all five come less often, and no player likes to be hit by those.
void Shots::DrawAmount(Shot& shot, bool isPlayers) {
    if (shot.data->projectileName != "Joker") return;
    if (!isPlayers) {
        shot.amount = Random::Range(1, 6);
        return;
    }
    const int card = Random::Range(0, 10);
    shot.amount = card < 4 ? 1 : card < 7 ? 3 : 5;
}

Ref<Projectile> AddJoker(Ref<SceneObject> shot) { return shot->Add<Joker>(); }
