#pragma once
#include "engine/draw/renderers.h"

// Shows whether a spike has let its helpers go.
class SpikeProjectileVisual : public Component {
public:
    std::shared_ptr<const Sprite> triggeredVisual;
    Ref<SpriteRenderer> spriteRend;

    void TriggerVisual() { spriteRend->SetSprite(triggeredVisual); }
};
