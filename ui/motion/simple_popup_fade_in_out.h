#pragma once
#include "engine/motion/sequence.h"
#include "engine/ui/canvas_group.h"

// A short message: fades in whenever it is shown, stays a while, fades out and hides itself.
class SimplePopupFadeInOut : public Component {
public:
    Ref<CanvasGroup> popupCanvasGroup;
    float fadeDuration = 0.5f, visibleDuration = 2;

    void ShowPopup() {
        if (!popupCanvasGroup) return;
        fadeSequence.Kill();
        popupCanvasGroup->opacity = 0;
        Sequence sequence(this);
        sequence.Append(Tweens::To(popupCanvasGroup, &CanvasGroup::opacity, 1, fadeDuration))
            .Wait(visibleDuration)
            .Append(Tweens::To(popupCanvasGroup, &CanvasGroup::opacity, 0, fadeDuration));
        fadeSequence = sequence.OnComplete([this] { HasFaded(); });
    }

    void OnEnabled() override { ShowPopup(); }
    void OnDisabled() override { fadeSequence.Kill(); }

protected:
    virtual void HasFaded() { Object()->SetActive(false); }

private:
    Tween fadeSequence;
};
