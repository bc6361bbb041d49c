#include "home/store/iap/mv_iap_controller.h"

#include <algorithm>

#include "core/save/game_data_manager.h"
#include "engine/base/format.h"
#include "engine/data/assets.h"
#include "engine/data/on_disk.h"
#include "home/progression/menu_panel.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "player/career/game_controller.h"
#include "sdk/analytics/analytics.h"
#include "sdk/mv.h"
#include "sdk/remote_config.h"
#include "ui/loading_panel.h"

using Mistvale::IAP::ErrCode;
using Mistvale::IAP::IAP;

namespace {

constexpr const char* testProduct = "ravelok.ceshi";
constexpr const char* specialOffer = "ravelok.special.offer";

// The game scene may have begun anew since the purchase began.
void ShowWaiting(bool isWaiting) {
    auto game = GameController::Instance();
    auto loading = game ? game->GetLoadingPanel() : nullptr;
    if (loading) isWaiting ? loading->ShowLoading() : loading->HideLoading();
}

// Builds that are not for players charge a product of their own.
bool IsTestBuild() {
    return !Mistvale::RemoteConfig::Instance().disableDebuggingFeatures && Mistvale::MV::IsInitialized() &&
           Mistvale::MV::Platform().Env != Mistvale::RuntimeEnv::Release;
}

}  // namespace

std::shared_ptr<const IapProductConfig> MVIAPController::LoadProducts() {
    auto config = Assets<IapProductConfig>::Load("config/products");
    return config ? config : std::make_shared<IapProductConfig>();
}

void MVIAPController::OnSingletonInit() { IAP::onOrderCompleted.Add(this, &MVIAPController::BringToCloud); }

// The service forgets what was paid for now. If the device loses its save, the cloud's must have it: that one may be
// minutes old, and purchases are too rare to wait for its next turn.
Task<> MVIAPController::BringToCloud() {
    co_await OnDisk();  // with all that comes in this frame
    if (auto save = Mistvale::GameDataManager::Instance()) save->SaveToCloud();
}

void MVIAPController::Purchase(const std::string& productID, bool diamondPay, Callback callback) {
    ShowWaiting(true);
    const ProductInfo* product = GetProduct(productID);
    if (!product) {
        Log::Info("支付失败: there is no product " + productID);
        return OnFail(ErrCode::Unknown, callback);
    }
    const bool isTest = IsTestBuild();
    if (!isTest) TrackPayClickEvent(productID);
    if (isTest || !IAP::TakesMoney()) return Order(*product, diamondPay, callback);
    // Money that was sent while the service was silent may have arrived since. Until the service says what is paid for
    // and was never handed over, nothing is sold: nobody shall pay for it once more.
    IAP::LoadPaidOrders([=, this] {
        if (!IAP::ArePaidOrdersKnown()) return OnFail(ErrCode::NotInitialized, callback);
        const bool isPaid = std::ranges::count(IAP::PaidOrders(), productID, &Mistvale::IAP::Order::productId);
        isPaid ? OnFail(ErrCode::Timeout, callback) : Order(*product, diamondPay, callback);
    });
}

void MVIAPController::Order(const ProductInfo& product, bool diamondPay, const Callback& callback) {
    const bool isTest = IsTestBuild();
    IAP::PurchaseProduct(
        isTest ? testProduct : product.ProductId, isTest ? "" : product.EventName, diamondPay,
        [](const std::string&) { Log::Info("支付调用完成"); },
        [this, id = product.ProductId, callback](const std::string&) { OnSuccess(id, callback); },
        [this, callback](ErrCode code) { OnFail(code, callback); });
}

void MVIAPController::OnSuccess(const std::string& productID, const Callback& callback) {
    ShowWaiting(false);
    if (auto game = GameController::Instance()) game->OnPurchaseSuccess();
    Log::Info("支付成功");
    QuestsProgressListener::PurchaseInStore();
    if (callback) callback(true);
    if (productID == specialOffer && MenuPanel::Instance) MenuPanel::Instance->InitStarterPackButton();
}

void MVIAPController::OnFail(ErrCode reason, const Callback& callback) {
    using enum ErrCode;
    if (reason != AnotherPurchaseInProgress) ShowWaiting(false);  // that one goes on
    Log::Info(std::string("支付失败") + NameOf(reason));
    if (callback) callback(false);
    auto game = GameController::Instance();
    if (!game) return;
    switch (reason) {
        case AnotherPurchaseInProgress:
            return;  // the player sees that one
        case Timeout:
            // Whoever has perhaps paid finds it there. To try again would cost them twice.
            return game->OnRestorePurchaseClick();
        case NotInitialized:
            return game->ShowTip("<color=#DD181B>抱歉!", "redeem_offline");
        default:
            return game->OnPurchaseFail();
    }
}

const ProductInfo* MVIAPController::GetProduct(const std::string& productID) const {
    const auto& products = productConfig->ProductInfos;
    auto found = std::ranges::find(products, productID, &ProductInfo::ProductId);
    return found == products.end() ? nullptr : &*found;
}

std::string MVIAPController::GetProductPrice(const std::string& productID) const {
    if (const ProductInfo* product = GetProduct(productID)) return Format("￥{0:F2}", product->Price);
    Log::Info("[MVIAPController] 获取商品信息失败：" + productID);
    return "0.00";
}

void MVIAPController::TrackPayClickEvent(const std::string& productID) {
    const ProductInfo* product = GetProduct(productID);
    Mistvale::Analytics::LogGravityEvent("PayClick", {{"pay_reason", product ? product->EventName : productID}});
}
