#pragma once
#include "core/mono_singleton.h"
#include "home/store/iap/timed_store_panel.h"

class PrizeDisplayElement;
namespace Tessaro::Internal::IAP {
class UIItem;
}

// Tells what the forge pass would pay out at once, and how long it still runs.
class ForgePass_StorePanel : public TimedStorePanel {
public:
    // Set by the scene.
    Ref<Tessaro::Internal::IAP::UIItem> item;
    Ref<PrizeDisplayElement> coinsDisplay, woodDisplay, gemsDisplay, cardsDisplay;
    Ref<Label> youGetRewardsText, noRewardsColectedYetText;

    void UpdateUI(bool isTemporary);

protected:
    TimeSpan TimeLeft() const override;
};

// Sells the forge pass: the one for ever to players of former days, otherwise the one for two
// weeks. What others missed without the pass comes with it.
class ForgePassStoreController : public MonoSingleton<ForgePassStoreController> {
public:
    // Set by the scene.
    Ref<ForgePass_StorePanel> forgePassStorePanelPermanent, forgePassStorePanelTemporary;

    void UpdateUI();
    // "+ all rewards of the last 20 levels"
    static std::string RewardsLine(bool isTemporary);

protected:
    void OnInitialized() override;

private:
    void OnChangePassStatus(bool isActive);
};
