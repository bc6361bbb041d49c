#pragma once
#include "engine/motion/tween.h"
#include "home/retention/i_resettable.h"
#include "ui/panel.h"

class Button;
class InfiniteScrollRect;
class LayoutElement;
class UiRect;

// The forge as an endless road: every point of experience, every level and what it gives, with
// and without the forge pass.
class ScrollableForgePanel : public UIPanel::Panel, public IResettable {
public:
    // Set by the scene.
    Ref<UiRect> windowRect;
    Vec2 openCloseYPos{0, -1200};  // of the window
    Ref<InfiniteScrollRect> infiniteScrollRect;
    Ref<SceneObject> aheadButton, behindButton;  // lead back to the player's own point
    Ref<SceneObject> passPurchasedContent, passNotPurchasedContent;
    Ref<Button> activateButton;
    Ref<SceneObject> activateBtnShineEffect, lockedButtonBlocker;
    Ref<LayoutElement> titleBarLayoutElement;
    Vec2 purchasedOrNotWidth{1100, 760};  // of the title: with the pass, and without

    int focusIndex = 0;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void ForceClose();

    void SetData();
    void SetFocusIndex(int index) { focusIndex = index; }
    void ToggleOffButtons();
    void NavigateToForgeSectionInShop();
    void ResetState() override;

private:
    void SlideTo(float y);
    void ShowWayBack();

    Tween windowTween;
};
