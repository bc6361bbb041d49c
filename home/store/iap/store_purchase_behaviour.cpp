#include "home/store/iap/store_purchase_behaviour.h"

#include <utility>

#include "core/localization/localization.h"
#include "engine/base/log.h"
#include "engine/object/show.h"
#include "engine/ui/label.h"
#include "home/store/iap/store_controller.h"

namespace Tessaro::Internal::IAP {

void StorePurchaseBehaviour::OnWoken() {
    if (Instance && Instance != this) Destroy(Ref<SceneObject>(Instance->Object()));
    Instance = this;
}

void StorePurchaseBehaviour::ShowOnly(const Ref<SceneObject>& panel) {
    Show(canvas, bool(panel));
    for (const auto& each :
         {loadingPanel, purchaseFailedPanel, purchaseSuccessPanel, restorePurchaseSuccess, restorePurchaseFailed})
        Show(each, each == panel);
}

void StorePurchaseBehaviour::ShowForAMoment(const Ref<SceneObject>& panel) {
    ShowOnly(panel);
    hiding.Stop();
    hiding = Start(HideAfterAMoment());
}

Routine StorePurchaseBehaviour::HideAfterAMoment() {
    co_await Seconds(1.5f);
    ShowOnly(nullptr);
}

void StorePurchaseBehaviour::Purchase(const std::string& /*itemId*/,
                                      std::function<void(bool, std::string)> onPurchaseSucceeded) {
    RestorePurchase();
    onPurchaseSuccess = std::move(onPurchaseSucceeded);
}

void StorePurchaseBehaviour::RestorePurchase() {
    hiding.Stop();
    ShowOnly(loadingPanel);
}

void StorePurchaseBehaviour::OnPurchaseCompleteFromStore() {
    OnPurchaseComplete(Quillon::Distribution::Localization::GetTranslation("IAPStore_Success_2"));
}

void StorePurchaseBehaviour::OnPurchaseComplete(const std::string& message) {
    Write(successMessageText, message);
    ShowForAMoment(purchaseSuccessPanel);
}

void StorePurchaseBehaviour::OnPurchaseFailure(const std::string& /*description*/) {
    Write(failedReasonMessageText, "");
    ShowForAMoment(purchaseFailedPanel);
}

void StorePurchaseBehaviour::OnRestoreCompleteFromStore() { ShowOnly(nullptr); }

void StorePurchaseBehaviour::OnRestoreComplete() {
    Show(loadingPanel, false);
    hiding.Stop();
    hiding = Start(HideAfterAMoment());
}

void StorePurchaseBehaviour::StartDequeueProcess() {
    const auto handOver = [](std::deque<std::string>& queue, const char* words) {
        while (!queue.empty()) {
            const std::string product = std::move(queue.front());
            queue.pop_front();
            Log::Info(words + product);
            StoreController::Instance()->OnPurchaseSuccess(product);
        }
    };
    handOver(restorePurchaseQueue, "Dequeue restore purchase with id: ");
    handOver(pendingPurchaseQueue, "Dequeue pending purchase with id: ");
}

}  // namespace Tessaro::Internal::IAP
