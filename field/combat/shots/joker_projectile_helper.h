#pragma once
#include <vector>

#include "engine/draw/renderers.h"

// Shows on a joker's card how many of them fly.
class JokerProjectileHelper : public Component {
public:
    std::vector<std::shared_ptr<const Sprite>> projectileSprites;
    Ref<SpriteRenderer> spriteRend;

    void SetProjectile(int index) { spriteRend->SetSprite(projectileSprites.at(size_t(index))); }
};
