#pragma once
#include "engine/motion/tween.h"
#include "engine/object/component.h"

class Animator;

// A small badge on the menu that turns over to tell of the forge pass, and leads to it.
class ForgeOfferHandler : public Component {
public:
    // Set by the scene; the animator may be absent.
    Ref<Animator> animator;
    Ref<SceneObject> icon, bestOffer;
    float startDelay = 1.5f, popupDuration = 3, rotateDuration = 0.2f;
    Ease rotateEase = Ease::InOutSine;

    void Hide() { Object()->SetActive(false); }
    void NavigateToForgeSectionInShop();

    void OnEnabled() override;
    void OnDisabled() override { flips.Kill(); }

private:
    Tween flips;
};
