#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"

// How an event dresses the window of its chain offer. The scene makes one of each for every
// event; the window copies them and fills them in.
namespace ChainOffer {

class ChainOfferBannerDisplay : public Component {
public:
    Ref<Label> titleText, timerText;
    Ref<::Button> closeButton;

    // The bar that the event's tokens fill, for events with tokens.
    Ref<SceneObject> progressBarContainer;
    Ref<Slider> progressSlider;
    Ref<Label> progressText;
    Ref<UiRect> progressTokenIcon;  // tokens fly here
    Ref<ImageView> progressRewardIcon;
    Ref<Label> progressRewardAmountText;
    Ref<SceneObject> progressRewardCheckmark;  // all milestones are done
    Ref<UiParticles> progressRewardParticles;  // around the reward
    Ref<UiParticles> eventTokenParticles;      // copied for every flight

    std::vector<Ref<UiParticles>> ambientParticles;

    void OnStarted() override {
        for (const auto& particles : ambientParticles) particles->Play();
    }
};

class ChainOfferBackgroundDisplay : public Component {
public:
    Ref<ImageView> backgroundImage;
    std::vector<Ref<UiParticles>> ambientParticles;

    void OnStarted() override {
        for (const auto& particles : ambientParticles) particles->Play();
    }
};

}  // namespace ChainOffer
