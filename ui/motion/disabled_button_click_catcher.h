#pragma once
#include "ui/button.h"

// Answers a tap on a button that can't be used: what is missing wobbles.
class DisabledButtonClickCatcher : public Component {
public:
    struct FeedbackEntry {
        Ref<SceneObject> target;
        Tessaro::ButtonFeedback::AnimationType type = Tessaro::ButtonFeedback::AnimationType::None;
    };

    Ref<::Button> upgradeButton;  // the one on the own object, if the scene names no other
    bool triggerOnlyWhenNotInteractable = true;
    std::vector<FeedbackEntry> entries;
    Tessaro::ButtonFeedback::AnimationData currentData{Tessaro::ButtonFeedback::AnimationType::Squeeze, 0.1f, 0.15f, 10,
                                                       0.6f};
    Tessaro::ButtonFeedback::AnimationData popData = currentData;
    Event<> onDisabledClick;

    void PlayFeedback();

    void OnWoken() override;

private:
    void Answer();

    std::vector<Tween> running;
};
