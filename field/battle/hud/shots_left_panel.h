#pragma once
#include "engine/math/gradient.h"
#include "engine/object/component.h"

class ImageView;
class Label;
class UiParticles;

// The badge of a unit whose shots are counted. Once the battle is decided nobody asks for them.
class ShotsLeftPanel : public Component {
public:
    // Set by the scene.
    Ref<Label> shotsLeftText, gainedShotsText;
    Ref<ImageView> shotsLeftCircle;
    Gradient shotsLeftColors;
    Ref<SceneObject> gainShotsGO;  // plays its appearance whenever it is switched on
    Ref<UiParticles> gainShotsParticle;

    void SetShots(int value);
    void GainShot(int amount);

protected:
    void OnWoken() override;
};
