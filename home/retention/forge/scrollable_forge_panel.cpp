#include "home/retention/forge/scrollable_forge_panel.h"

#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/forge/forge_pass_timer_presenter.h"
#include "home/retention/forge/forge_shop.h"
#include "home/retention/forge/infinite_scroll_rect.h"
#include "player/arenas/arena_progression_controller.h"
#include "ui/panel_controller.h"

namespace {
constexpr float slideSeconds = 0.5f;
}

void ScrollableForgePanel::Init() {
    Panel::Init();
    infiniteScrollRect->Init();
    infiniteScrollRect->OnViewChanged.Add(this, &ScrollableForgePanel::ShowWayBack);
}

void ScrollableForgePanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    windowRect->SetAnchoredPosition({windowRect->AnchoredPosition().x, openCloseYPos.y});
    SlideTo(openCloseYPos.x);
    SetData();
    infiniteScrollRect->Refresh();
    infiniteScrollRect->FocusOnIndexInstant(focusIndex, false);
}

void ScrollableForgePanel::Close(float, bool animateFade) {
    if (auto timer = Get<ForgePassTimerPresenter>()) timer->Unsubscribe();
    Panel::Close(slideSeconds, animateFade);
    SlideTo(openCloseYPos.y);
}

void ScrollableForgePanel::ForceClose() {
    PanelController::Instance()->CloseSinglePanel(Ref<UIPanel::Panel>(this), 0.2f);
}

void ScrollableForgePanel::SlideTo(float y) {
    windowTween.Kill();
    Vec2 goal{windowRect->AnchoredPosition().x, y};
    windowTween = Tweens::To(windowRect, &UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition, goal, slideSeconds)
                      .Eased(Ease::OutCubic);
}

void ScrollableForgePanel::SetData() {
    auto pass = ForgePassController::Instance();
    bool hasPass = pass && pass->IsForgePassActive();
    titleBarLayoutElement->preferredWidth = hasPass ? purchasedOrNotWidth.x : purchasedOrNotWidth.y;
    if (auto row = titleBarLayoutElement->GetInParents<LayoutGroup>()) row->LayOutSoon();
    passPurchasedContent->SetActive(hasPass);
    passNotPurchasedContent->SetActive(!hasPass);
    bool isOnSale = CurrentArena() > 0;
    activateButton->isInteractable = isOnSale;
    activateBtnShineEffect->SetActive(isOnSale);
    lockedButtonBlocker->SetActive(!isOnSale);
    if (auto timer = Get<ForgePassTimerPresenter>()) timer->HandleTemporaryPassInfoAndSubscribe();
}

void ScrollableForgePanel::ResetState() {
    SetData();
    infiniteScrollRect->UpdateCurrentPool();
}

void ScrollableForgePanel::ToggleOffButtons() {
    aheadButton->SetActive(false);
    behindButton->SetActive(false);
}

void ScrollableForgePanel::ShowWayBack() {
    auto forge = ForgeController::Instance();
    if (!forge) return;
    float place = infiniteScrollRect->PlaceInView(forge->GetForgeSaveData().accumulatedExp);
    aheadButton->SetActive(place > infiniteScrollRect->viewportWidth);
    behindButton->SetActive(place < -infiniteScrollRect->stride);
}

void ScrollableForgePanel::NavigateToForgeSectionInShop() { ForgeShop::Open(); }
