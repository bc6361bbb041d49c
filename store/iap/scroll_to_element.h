#pragma once
#include "core/mono_singleton.h"

// Opens the shop right where something is sold.
class ScrollToElement : public MonoSingleton<ScrollToElement> {
public:
    enum ShopPartType { CoinsPart, GemsPart, WoodPart, WildCardsPart, UnitsPart };

    void ScrollToCoins() { OpenPanelScrollTo(0, CoinsPart); }
    void ScrollToWood() { OpenPanelScrollTo(0, WoodPart); }
    void ScrollToGems() { OpenPanelScrollTo(0, GemsPart); }
    void ScrollToWildCards() { OpenPanelScrollTo(0, WildCardsPart); }
    void ScrollToUnits() { OpenPanelScrollTo(0, UnitsPart); }
    void OpenPanelScrollTo(int tab, ShopPartType part);

protected:
    void OnInitialized() override {}
};
