#include "home/store/platform/minigame_fix_product_panel.h"

#include <algorithm>

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "sdk/mv.h"

using Mistvale::IAP::Order;
using Quillon::Distribution::Localization;
using Tessaro::Internal::IAP::IAPItemDataSO;
using Tessaro::Internal::IAP::StoreController;

namespace {

constexpr const char *piggyBanks = "ravelok.piggy.bank.", *eventSteps = "ravelok.event.pack.";

// When it can be collected.
void Say(const char* words) { Mistvale::MV::Platform().ShowToast(Localization::GetTranslation(words)); }

bool CanBeHandedOver(const std::string& productId) {
    if (productId.starts_with(eventSteps)) {
        auto chain = ChainOfferController::Instance();
        return chain && chain->IsChainActive();
    }
    // A piggy bank is paid for when it is full; another one may stand there by now.
    auto bank = PiggyBankController::Instance();
    if (productId.starts_with(piggyBanks)) return bank && bank->IsFull() && bank->CurrentTier()->productID == productId;
    return bool(IAPItemDataSO::FindProduct(productId));
}

}  // namespace

bool MinigameFixProductPanel::HasAnythingToGive() {
    return std::ranges::any_of(Mistvale::IAP::IAP::PaidOrders(), CanBeHandedOver, &Order::productId);
}

void MinigameFixProductPanel::OnEnabled() {
    OnDemandPopUp::OnEnabled();
    Init(Mistvale::IAP::IAP::PaidOrders());
}

void MinigameFixProductPanel::Init(const std::vector<Order>& orders) {
    productInfoPrefab->Object()->SetActive(false);
    for (const Order& order : orders) {
        const ProductInfo* info = MVIAPController::Instance()->GetProduct(order.productId);
        if (!info) {
            Log::Info("[Restore] 订单信息未找到：orderId：" + order.productId);
            continue;
        }
        auto row = Instantiate(productInfoPrefab, fixProductContent);
        row->Init(*info, order, this);
        row->Object()->SetActive(true);
    }
    Count();
}

void MinigameFixProductPanel::Count() {
    fixProductContent->Get<LayoutGroup>()->LayOutNow();
    const size_t left = fixProductContent->GetAllInChildren<MinigameFixProductInfo>().size();
    fixOrderText->SetText(
        Format(Localization::GetTranslation(
                   "您有<color=#FF5D5D>{0}个异常订单</color>,请点击修复按钮领取。\n本界面可在左上角设置界面查看。"),
               left));
    fixOrderText->Object()->SetActive(left > 0);
    noOrdersText->SetText(Localization::GetTranslation(Mistvale::IAP::IAP::ArePaidOrdersKnown() ? "fixOrders_none"
                                                                                                : "fixOrders_unknown"));
    noOrdersText->Object()->SetActive(left == 0);
}

void MinigameFixProductInfo::Init(const ProductInfo& info, const Order& paidOrder, Ref<MinigameFixProductPanel> owner) {
    productName->SetText(Localization::GetTranslation(info.ProductName));
    productId = info.ProductId;
    order = paidOrder;
    panel = owner;
}

void MinigameFixProductInfo::FixProduct() {
    // The chain of offers hands out its own paid steps.
    if (productId.starts_with(eventSteps)) {
        auto chain = ChainOfferPopUp::Instance();
        if (chain) chain->Open();
        return chain && chain->IsOpen() ? panel->Close() : Say("fixOrders_event");
    }
    // What can't be handed over now stays with the service.
    auto store = StoreController::Instance();
    if (!store || !CanBeHandedOver(productId)) {
        Log::Warning("[Restore] nobody hands over " + productId);
        return productId.starts_with(piggyBanks) ? Say("fixOrders_piggy") : void();
    }
    store->OnPurchaseSuccess(productId);
    Mistvale::IAP::IAP::CompleteOrder(order);
    Object()->SetActive(false);
    panel->Count();
}
