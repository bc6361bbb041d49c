#pragma once
#include <memory>
#include <vector>

#include "engine/draw/renderers.h"

// A scorch mark that looks a little different each time.
class ExplosionDecal : public Component {
public:
    std::vector<std::shared_ptr<const Sprite>> explosionDecals;
    Ref<SpriteRenderer> sr;

    void OnWoken() override;
};
