#pragma once
#include "engine/ui/controls.h"
#include "home/shell/ui_currency_setup.h"
#include "ui/panel.h"

// The bar along the top of the menu: currencies and the way home. It follows the screens: what it
// shows belongs to the one that is open and on top.
class TopBarPanel : public UIPanel::Panel {
public:
    Ref<UICurrencySetup> activeCurrencySetup;
    Ref<Button> homeButton;

    void Init() override;

    void SetCurrencySetup(CurrencySetupType type);
    Ref<UICurrencySetup> GetCurrencySetup(CurrencySetupType type) const;

    void UpdateCurrencyFields() { activeCurrencySetup->UpdateCurrencyFields(); }
    void AnimateCurrencyChange(CurrencyType type, int newAmount) {
        activeCurrencySetup->AnimateCurrencyChange(type, newAmount);
    }
    CurrencyEntry* GetCurrencyEntry(CurrencyType type) { return activeCurrencySetup->GetCurrencyEntry(type); }
    Ref<UiRect> GetCurrencyIconRect(CurrencyType type) { return activeCurrencySetup->GetCurrencyIconRect(type); }
    void ToggleWildCardsEntry(bool toggle) { activeCurrencySetup->ToggleWildCardsEntry(toggle); }
    void ToggleForgeExp(bool toggle) { activeCurrencySetup->ToggleForgeExp(toggle); }
    void UpdateForgeExp(int amount) { activeCurrencySetup->UpdateForgeExp(amount); }
    void IncreaseForgeExpVisualByOne() { activeCurrencySetup->IncreaseForgeExpVisualByOne(); }
    Ref<UiRect> GetForgeIconRect();
    Vec3 GetForgeIconRectPosition() { return GetForgeIconRect()->Place().Position(); }

    void ToggleHomeButton(bool toggle);
    bool IsHomeButtonActive() const { return homeButton->Object()->IsActive(); }
    void OnHomeClicked();
    static void OpenMenuPanel();

private:
    void FollowScreens();

    std::vector<Ref<UICurrencySetup>> currencySetups;
};
