#include "home/store/platform/minigame_fix_product_panel.h"

#include <algorithm>

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/iap/store_controller.h"

using Mistvale::IAP::Order;
using Quillon::Distribution::Localization;
using Tessaro::Internal::IAP::IAPItemDataSO;
using Tessaro::Internal::IAP::StoreController;

namespace {

bool CanBeHandedOver(const std::string& productId) { return bool(IAPItemDataSO::FindProduct(productId)); }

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
    // What can't be handed over stays with the service.
    if (!CanBeHandedOver(productId)) return Log::Warning("[Restore] nobody hands over " + productId);
    StoreController::Instance()->OnPurchaseSuccess(productId);
    Mistvale::IAP::IAP::CompleteOrder(order);
    Object()->SetActive(false);
    panel->Count();
}
