#pragma once
#include <deque>
#include <functional>
#include <string>

#include "engine/object/component.h"
#include "engine/object/routine.h"

class Label;

namespace Tessaro::Internal::IAP {

// Tells over all else how a purchase goes: it runs, it is done, or it has failed. It never starts a payment. Products
// that were paid for elsewhere wait in its queues until they are handed over.
class StorePurchaseBehaviour : public Component {
public:
    enum class InitializationStatus { NotInitialized, InitializationFailed, InitializationSuccessful };

    static inline Ref<StorePurchaseBehaviour> Instance;  // the newest; it replaces the one before

    // Set by the scene.
    Ref<SceneObject> canvas;
    Ref<SceneObject> loadingPanel, purchaseFailedPanel, purchaseSuccessPanel;
    Ref<SceneObject> restorePurchaseSuccess, restorePurchaseFailed;
    Ref<Label> failedReasonMessageText, successMessageText;

    std::function<void(bool, std::string)> onPurchaseSuccess;  // of the purchase on show
    std::deque<std::string> restorePurchaseQueue, pendingPurchaseQueue;

    InitializationStatus GetInitializationStatus() const { return initializationStatus; }
    const std::string& GetInitializationErrorReason() const { return initializationErrorReason; }
    void OnInitializeSuccess() { initializationStatus = InitializationStatus::InitializationSuccessful; }
    void OnInitializeFailure() { initializationStatus = InitializationStatus::InitializationFailed; }

    void Purchase(const std::string& itemId, std::function<void(bool, std::string)> onPurchaseSucceeded);
    void RestorePurchase();
    void OnPurchaseCompleteFromStore();
    void OnPurchaseComplete(const std::string& message);
    // Players are not told the reason.
    void OnPurchaseFailure(const std::string& description);
    void OnRestoreCompleteFromStore();
    void OnRestoreComplete();

    // Hands over what waits, restored purchases first.
    void StartDequeueProcess();

    void OnWoken() override;

private:
    // Of the panels only this one.
    void ShowOnly(const Ref<SceneObject>& panel);
    void ShowForAMoment(const Ref<SceneObject>& panel);
    Routine HideAfterAMoment();

    InitializationStatus initializationStatus = InitializationStatus::NotInitialized;
    std::string initializationErrorReason;
    RoutineHandle hiding;
};

}  // namespace Tessaro::Internal::IAP
