/*
 * One number, share, says how much of the window is there: 0 is hidden, 1 is fully shown. Opacity,
 * size and input are all set from it in Show. Open and Close only send it towards 1 or 0 and act
 * once it gets there.
 */
#include "ui/pop_up.h"

void PopUp::OnStarted() {
    if (shopButton) shopButton->onClickNow.Add(this, &PopUp::Shop);
    if (closeButton) closeButton->onClickNow.Add(this, &PopUp::Close);
}

void PopUp::Open() {
    isOpen = true;
    // A target still fading out keeps its share and turns back from there. One that is off must
    // start at 0, as share begins at 1 and the first opening would otherwise show it whole at
    // once.
    if (!Target()->IsActive()) Show(0);
    Target()->SetActive(true);
    MoveTo(1, openDuration, [this] { OnOpened(); });
}

void PopUp::Close() {
    if (!Target()->IsActive() || !Object()->IsActive()) return;
    isOpen = false;
    MoveTo(0, closeDuration, [this] {
        // Switched off only at the end, or nobody would see it fade.
        Target()->SetActive(false);
        OnClosed();
    });
}

void PopUp::Shop() {
    OnShopPressed();
    Close();
}

// From where it is now: who changes their mind halfway sees no jump.
void PopUp::MoveTo(float goal, float seconds, std::function<void()> atEnd) {
    movement.Kill();
    movement = Tweens::Between(this, share, goal, seconds, [this](float now) { Show(now); })
                   .Eased(easing)
                   .InRealTime()
                   .OnComplete(std::move(atEnd));
}

void PopUp::Show(float newShare) {
    share = newShare;
    auto group = Target()->Get<CanvasGroup>();
    if (!group) group = Target()->Add<CanvasGroup>();
    group->opacity = share;
    group->isInteractable = share >= 0.999f;
    group->blocksInput = isOpen || share >= 0.2f;  // no tap passes through a window that is just coming
    // With hiddenScale 0.95, a share of 0.5 gives a scale of 0.975.
    float scale = Lerp(hiddenScale, 1, share);
    Target()->transform.SetLocalScale({scale, scale, 1});
}
