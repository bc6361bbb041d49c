#pragma once
#include "home/shell/ui_currency_setup.h"
#include "ui/panel.h"

// The bar along the top of the shop, with its one set of currencies. The way home is that of the
// menu's bar, which stays beside it.
class TopBarPanelIAP : public UIPanel::Panel {
public:
    Ref<UICurrencySetup> setup;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;

    void UpdateCurrencyFields() { setup->UpdateCurrencyFields(); }
    void AnimateCurrencyChange(CurrencyType type, int newAmount) { setup->AnimateCurrencyChange(type, newAmount); }
    Ref<UiRect> GetCurrencyIconRect(CurrencyType type) { return setup->GetCurrencyIconRect(type); }

    // The forge's experience. Unlike the menu's bar, this one counts whatever it is told.
    void ToggleForgeExp(bool toggle) { setup->forgeExpCurrencyGO->SetActive(toggle); }
    void UpdateForgeExp(int amount) {
        setup->UpdateForgeExp(amount);
        setup->forgeExpText->SetText(std::to_string(amount));
    }
    void IncreaseForgeExpVisualByOne() { setup->UpdateForgeExp(setup->forgeExpShown + 1); }
    Vec3 GetForgeIconRectPosition() { return setup->forgeIconRect->Place().Position(); }

    void OnSettingsClicked();
};
