#include "home/store/platform/cdk_exchange_panel.h"

#include "core/localization/localization.h"
#include "home/shell/settings_panel.h"
#include "home/store/platform/code_products.h"
#include "sdk/mv.h"
#include "ui/panel_controller.h"

void CDKExchangePanel::OnEnabled() {
    OnDemandPopUp::OnEnabled();
    // The window may be gone by then; its place is where the presents fly from.
    auto receive = [panel = Ref<CDKExchangePanel>(this), place = Place().Position()](const auto& products) {
        Mistvale::MV::Platform().ShowToast(Quillon::Distribution::Localization::GetTranslation("领取成功"));
        if (panel) panel->Close();
        // Nothing may hide the counters to which they fly.
        if (auto panels = PanelController::Instance()) panels->CloseSinglePanel<SettingsPanel>();
        for (const auto& product : products) CodeProducts::Grant(product.product, product.number, place);
    };
    canvas->SetSubmitCallback(receive);
    canvas->AwaitCode();
}
