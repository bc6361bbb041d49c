#include "scenes/store/purchase_overlay.h"

#include "home/store/iap/store_purchase_behaviour.h"
#include "scenes/kit/ui.h"
#include "ui/motion/pop_in_on_enable.h"

using Tessaro::Internal::IAP::StorePurchaseBehaviour;

namespace {

struct Notice {
    Ref<SceneObject> panel;
    Ref<Label> words;
};

Notice AddNotice(Ui sheet, const char* name, const char* icon) {
    auto panel = sheet.Panel(name).Size(900, 380).Hidden();
    panel.Add<PopInOnEnable>();
    panel.Picture(icon).At(0, 70).Size(160, 160).Untouchable();
    auto words = panel.Text("", 56).Hang(0.5f, 0).At(0, 44).Size(800, 100).Shrink(28);
    return {panel.Object(), words};
}

}  // namespace

void AddPurchaseOverlay() {
    Ui screen = Ui::Screen("Purchase overlay", Sheet::Announcement);
    auto overlay = screen.Add<StorePurchaseBehaviour>();
    auto sheet = screen.Box("Canvas").Fill().Hidden();
    overlay->canvas = sheet.Object();
    sheet.Dim();
    auto waiting = sheet.Picture("icons/retry").Size(180, 180).Hidden();
    waiting.Spin(-360);
    overlay->loadingPanel = waiting.Object();
    const Notice success = AddNotice(sheet, "Success", "icons/tick"),
                 failure = AddNotice(sheet, "Failure", "icons/close");
    overlay->purchaseSuccessPanel = success.panel;
    overlay->successMessageText = success.words;
    overlay->purchaseFailedPanel = failure.panel;
    overlay->failedReasonMessageText = failure.words;
    overlay->restorePurchaseSuccess = AddNotice(sheet, "Restored", "icons/tick").panel;
    overlay->restorePurchaseFailed = AddNotice(sheet, "Not restored", "icons/close").panel;
}
