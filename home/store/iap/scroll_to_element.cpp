#include "home/store/iap/scroll_to_element.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/motion/sequence.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "home/match/main_menu_controller.h"
#include "home/store/iap/store_controller.h"
#include "player/purse/currency_controller.h"

using Tessaro::Internal::IAP::StoreController;

namespace {

// Where the content's left edge lies, seen from the window's, when this is in the middle.
float CenteredX(const ScrollView& page, const SceneObject& target) {
    const auto corners = target.Get<UiRect>()->WorldCorners();
    const float middle = page.content->Place().ToLocal((corners[0] + corners[2]) / 2).x - page.content->Local().x;
    const float window = page.Get<UiRect>()->Size().x;
    return std::clamp(window / 2 - middle, std::min(window - page.content->Size().x, 0.f), 0.f);
}

}  // namespace

// Coins and wood are won in battles: their red price says enough.
void ScrollToElement::OnInitialized() {
    auto purse = CurrencyController::Instance();
    if (!purse) return;
    purse->onMissing.Add(this, [this](CurrencyType type) {
        auto store = StoreController::Instance();
        if (type == CurrencyType::Gems && store && !store->IsLocked()) ScrollToGems();
    });
}

void ScrollToElement::ScrollToGems() {
    OpenPanelScrollTo(ShopSectionType::Currnecy, ShopPartType::GemsPart);
    auto store = StoreController::Instance();
    const ShopPart* part = store ? store->GetShopPart(ShopPartType::GemsPart) : nullptr;
    if (part) Tweens::Call(this, 0.35f, [this, gems = part->rt] { PlayScaleBump(gems); }).InRealTime();
}

void ScrollToElement::ScrollToResources() {
    if (auto menu = MainMenuController::Instance()) menu->CloseCastleBuilder();
    OpenPanelScrollTo(ShopSectionType::Offers, ShopPartType::ResourcesPart);
}

void ScrollToElement::OpenPanelScrollTo(ShopSectionType section, ShopPartType type) {
    auto store = StoreController::Instance();
    if (!store) return;
    const ShopPart* part = store->GetShopPart(type);
    if (!store->shopOpened) {
        store->shouldScrollToElement = part;
        if (part) store->targetShopSection = part->shopSectionType;
        store->OpenShop();
    }
    store->OpenSectionFromNavbar(int(section));
    auto page = part ? store->GetScrollView(part->shopSectionType) : nullptr;
    if (!page || !IsActiveAndEnabled()) return;
    wait.Stop();
    wait = Start(ScrollAfterLayout(*part, page));
}

Routine ScrollToElement::ScrollAfterLayout(ShopPart part, Ref<ScrollView> page) {
    co_await NextFrame();
    if (auto row = page->content->Get<LayoutGroup>()) row->LayOutNow();
    if (!part.rt) co_return;
    glide.Stop();
    LetGo();
    // The ultimate units stand first on their page, or not at all.
    glide = Start(SmoothScrollTo(page, part.rt->IsActive() ? CenteredX(*page, *part.rt) : 0));
}

Routine ScrollToElement::SmoothScrollTo(Ref<ScrollView> page, float x) {
    // The shop is just coming up.
    if (!hasScrolled) co_await Seconds(0.2f);
    moving = page;
    page->followsTouch = false;
    page->velocity = {};
    const auto place = [&] { return page->content->AnchoredPosition(); };
    while (std::abs(x - place().x) > 0.5f) {
        page->content->SetAnchoredPosition({Lerp(place().x, x, Time::Delta() * scrollSpeed), place().y});
        co_await NextFrame();
    }
    page->content->SetAnchoredPosition({x, place().y});
    hasScrolled = true;
    LetGo();
}

void ScrollToElement::LetGo() {
    if (moving) moving->followsTouch = true;
    moving = nullptr;
}

void ScrollToElement::OnFrame() {
    if (!moving || !Input::IsHeld()) return;
    glide.Stop();
    LetGo();
}

void ScrollToElement::PlayScaleBump(Ref<SceneObject> part) {
    if (!part) return;
    bump.Kill();
    part->transform.SetLocalScale(Vec3::One());
    bump = Sequence(this)
               .Append(Tweens::Scale(part, 1.12f, 0.12f).Eased(Ease::OutQuad))
               .Append(Tweens::Scale(part, 1, 0.18f).Eased(Ease::OutBack))
               .InRealTime();
}
