#include "ui/motion/disabled_button_click_catcher.h"

void DisabledButtonClickCatcher::OnWoken() {
    if (!upgradeButton) upgradeButton = Get<::Button>();
    if (!upgradeButton) return;
    upgradeButton->onRefused.Add(this, &DisabledButtonClickCatcher::Answer);
    if (!triggerOnlyWhenNotInteractable) upgradeButton->onClickNow.Add(this, &DisabledButtonClickCatcher::Answer);
}

void DisabledButtonClickCatcher::Answer() {
    if (!IsEnabled()) return;
    onDisabledClick();
    PlayFeedback();
}

void DisabledButtonClickCatcher::PlayFeedback() {
    using Type = Tessaro::ButtonFeedback::AnimationType;
    // Always from rest: quick taps must not add up.
    for (Tween& tween : running) tween.Kill();
    running.clear();
    for (const FeedbackEntry& entry : entries) {
        if (!entry.target || entry.type == Type::None) continue;
        entry.target->transform.SetLocalScale(Vec3::One());
        entry.target->transform.SetLocalAngle(0);
        auto data = entry.type == Type::Pop ? popData : currentData;
        data.type = entry.type;
        running.push_back(Tessaro::ButtonFeedback::Play(entry.target, data));
    }
}
