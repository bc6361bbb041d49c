#pragma once
#include "engine/object/component.h"
#include "engine/object/routine.h"

class ImageView;
class UiParticles;

// One point of experience on the ForgePanel's row.
class IProgressPoint : public Component {
public:
    // Set by the scene.
    Ref<ImageView> imageFill;  // leads to the next point
    Ref<UiParticles> expPI;    // brings the point from the top bar

    // Where it stands, and how far the forge has got.
    virtual void SetReached(int index, int accumulatedExp);
    void AnimateFill();
    // The point has arrived.
    virtual void CheckPoint() = 0;
    void PlayExpParticle();

private:
    Routine Fill();
};
