#include "ui/panel.h"

#include "engine/motion/tween.h"

namespace UIPanel {

void Panel::Init() {
    canvasGroup = Get<CanvasGroup>();
    if (alwaysOpen) return;
    // Nobody shall see it go while the cover over a new scene opens.
    canvasGroup->opacity = 0;
    Close();
}

void Panel::Open(float animTime, bool animateFade) {
    Object()->SetActive(true);
    canvasGroup->isInteractable = canvasGroup->blocksInput = true;
    isOpen = true;
    // A closing fade must not go on: it would hide the panel at its end.
    Tweens::Kill(canvasGroup);
    if (animateFade)
        Tweens::To(canvasGroup, &CanvasGroup::opacity, 1, animTime).Eased(Ease::OutCubic);
    else
        canvasGroup->opacity = 1;
    onAnyOpenedOrClosed();
}

void Panel::Close(float animTime, bool animateFade) {
    canvasGroup->blocksInput = false;
    isOpen = false;
    Tweens::Kill(canvasGroup);
    if (!animateFade)
        Object()->SetActive(false);
    else
        Tweens::To(canvasGroup, &CanvasGroup::opacity, 0, animTime).Eased(Ease::OutCubic).OnComplete([self = Self()] {
            self->SetActive(false);
        });
    onAnyOpenedOrClosed();
}

}  // namespace UIPanel
