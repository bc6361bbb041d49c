#include "scenes/shell/pop_ups.h"

#include "home/shell/share_popup_panel.h"
#include "home/store/platform/cdk_exchange_panel.h"
#include "home/store/platform/minigame_fix_product_panel.h"
#include "home/store/platform/minigame_platform_capabilities_panel.h"
#include "scenes/kit/currency_icon.h"
#include "scenes/kit/window.h"
#include "ui/motion/infinite_pulse.h"

using HostPresentPanel = MinigamePlatformCapabilitiesPanel;

namespace {

// Has a picture on its upper edge.
template <class Panel>
Made<ImageView> FillPopUp(const Ref<SceneObject>& root, AsyncUIType type, const char* picture, Vec2 size) {
    root->Add<UiRect>()->Stretch();
    auto panel = root->Add<Panel>();
    auto [window, popUp] = AddPopUp(Ui(root), "Sheet", size);
    panel->type = type;
    panel->window = popUp;
    window.At(0, -40);
    window.Picture(picture).Hang(0.5f, 1).At(0, 150).Size(230, 230).Untouchable().template Add<InfinitePulse>();
    return window;
}

Ref<SceneObject> MakeRedeemWindow() {
    auto popUp = SceneObject::CreateTemplate("RedeemCode");
    auto window = FillPopUp<CDKExchangePanel>(popUp, AsyncUIType::CDKExchangePanel, "icons/ticket", {1080, 600});
    auto canvas = popUp->Add<Mistvale::Redeem::RedeemCanvas>();
    popUp->Get<CDKExchangePanel>()->canvas = canvas;
    window.Text(Words("redeem_title"), 64).Hang(0.5f, 1).At(0, -84).Size(960, 90);
    auto field = window.Input(Words("redeem_hint")).At(0, 0).Size(820, 130);
    field->limit = 32;
    field->onEntered.Add(canvas, &Mistvale::Redeem::RedeemCanvas::ClickConfirm);
    canvas->RedeemInputField = field;
    canvas->confirmButton = window.Button(Words("redeem_confirm"), Look::Primary)
                                .Hang(0.5f, 0)
                                .At(0, 50)
                                .Size(440, 130)
                                .OnClick(canvas, &Mistvale::Redeem::RedeemCanvas::ClickConfirm);
    return popUp;
}

Ref<SceneObject> MakeShareWindow() {
    auto popUp = SceneObject::CreateTemplate("Share");
    auto window = FillPopUp<SharePopupPanel>(popUp, AsyncUIType::SharePopupPanel, "icons/megaphone", {1080, 760});
    auto panel = popUp->Get<SharePopupPanel>();
    window.Text(Words("share_title"), 64).Hang(0.5f, 1).At(0, -84).Size(960, 90);
    window.Text(Words("share_text"), 42).Hang(0.5f, 1).At(0, -176).Size(940, 120).Shrink(26);
    auto reward = window.Panel("Reward", Look::Epic).At(0, -50).Size(330, 210).Untouchable();
    reward.Picture("icons/wildcard").At(-70, 4).Size(150, 150).Untouchable();
    reward.Text("x" + std::to_string(SharePopupPanel::Reward), 70).At(78, 4).Size(150, 90);
    auto go = window.Button(" ", Look::Primary).Hang(0.5f, 0).At(0, 50).Size(480, 136);
    go.OnClick(panel, &SharePopupPanel::Go);
    panel->GoButton = go;
    panel->GoText = go.Object()->GetInChildren<Label>(SceneObject::Inactive::Included);
    return popUp;
}

Ref<MinigameFixProductInfo> AddOrder(Ui list) {
    auto row = list.Panel("Order", Look::Card).Size(900, 136);
    auto order = row.Add<MinigameFixProductInfo>();
    row.Picture("icons/gift").Hang(0, 0.5f).At(24, 4).Size(100, 100).Untouchable();
    order->productName = row.Text("", 46).Hang(0, 0.5f).At(146, 4).Size(430, 100).Align(0).Shrink(24);
    row.Button(Words("fixOrders_fix"), Look::Primary)
        .Hang(1, 0.5f)
        .At(-20, 4)
        .Size(290, 104)
        .OnClick(order, &MinigameFixProductInfo::FixProduct);
    return order;
}

Ref<SceneObject> MakeOrderRepair() {
    auto popUp = SceneObject::CreateTemplate("OrderRepair");
    auto window =
        FillPopUp<MinigameFixProductPanel>(popUp, AsyncUIType::MinigameFixProductPanel, "icons/restore", {1080, 860});
    auto panel = popUp->Get<MinigameFixProductPanel>();
    window.Text(Words("fixOrders_title"), 64).Hang(0.5f, 1).At(0, -84).Size(960, 90);
    auto words = window.Text("", 38).Hang(0.5f, 1).At(0, -180).Size(960, 110).Shrink(22);
    panel->fixOrderText = words;
    panel->fixProductContent = window.List({940, 470}).Hang(0.5f, 0).At(0, 50)->content->Object();
    panel->productInfoPrefab = AddOrder(Ui(panel->fixProductContent));
    panel->noOrdersText = window.Text("", 50).At(0, -145).Size(820, 300).Shrink(28);
    return popUp;
}

// What the present is: a card for each currency, or the chest.
void AddReward(Ui window, const HostPresentPanel::Capability& kind) {
    float x = kind.rewards.size() == 1 ? 0 : -190;
    for (const Reward& reward : kind.rewards) {
        const auto currency = CurrencyOf(reward.type);
        if (!currency) {
            window.Picture("chests/silver_closed").At(0, -10).Size(280, 250).Untouchable();
            continue;
        }
        auto card = window.Panel("Reward", Look::Epic).At(x, -10).Size(350, 220).Untouchable();
        card.Picture(IconOf(*currency)).At(-80, 4).Size(150, 150).Untouchable();
        card.Text("x" + std::to_string(reward.amount), 66).At(84, 4).Size(170, 90).Shrink(30);
        x += 380;
    }
}

Ref<SceneObject> MakeHostPresent(const HostPresentPanel::Capability& kind) {
    auto popUp = SceneObject::CreateTemplate("HostPresent");
    auto window = FillPopUp<HostPresentPanel>(popUp, kind.panel, "icons/gift", {1080, 680});
    auto panel = popUp->Get<HostPresentPanel>();
    window.Text(Words("host_present"), 56).Hang(0.5f, 1).At(0, -84).Size(960, 110).Shrink(28);
    AddReward(window, kind);
    const auto addButton = [&](const char* key, Look look) {
        return window.Button(Words(key), look).Hang(0.5f, 0).At(0, 50).Size(480, 136);
    };
    panel->rewardButton = addButton("领取", Look::Primary).OnClick(panel, &HostPresentPanel::Claim);
    panel->goButton = addButton("generic_continue", Look::Secondary).OnClick(panel, &HostPresentPanel::Go);
    auto claimed = addButton("已领取", Look::Off);
    claimed->isInteractable = false;
    panel->tomorrowButton = claimed.Object();
    return popUp;
}

}  // namespace

std::vector<GameAsyncLoadController::AsyncUIConfig> PopUpsOnDemand() {
    std::vector<GameAsyncLoadController::AsyncUIConfig> all{
        {AsyncUIType::CDKExchangePanel, MakeRedeemWindow, true},
        {AsyncUIType::MinigameFixProductPanel, MakeOrderRepair, true},
        {AsyncUIType::SharePopupPanel, MakeShareWindow, true}};
    for (const auto& kind : HostPresentPanel::All)
        all.push_back({kind.panel, [&kind] { return MakeHostPresent(kind); }, true});
    return all;
}
