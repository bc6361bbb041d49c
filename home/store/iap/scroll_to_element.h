#pragma once
#include "core/mono_singleton.h"
#include "engine/motion/tween.h"
#include "home/store/iap/shop_layout.h"

// Opens the shop right where something is sold: the page glides until it stands in the middle.
// A touch stops it. Whoever can't pay in gems is led to them.
class ScrollToElement : public MonoSingleton<ScrollToElement> {
public:
    float scrollSpeed = 10;

    void ScrollToGems();
    void ScrollToCoins() { OpenPanelScrollTo(ShopSectionType::Currnecy, ShopPartType::CoinsPart); }
    void ScrollToWood() { OpenPanelScrollTo(ShopSectionType::Currnecy, ShopPartType::WoodPart); }
    void ScrollToWildCards() { OpenPanelScrollTo(ShopSectionType::Currnecy, ShopPartType::WildCardsPart); }
    void ScrollToSpecialOffer() { OpenPanelScrollTo(ShopSectionType::Offers, ShopPartType::SpecialOfferPart); }
    void ScrollToNoRvs() { OpenPanelScrollTo(ShopSectionType::Offers, ShopPartType::NoRvsPart); }
    void ScrollToForgePass() { OpenPanelScrollTo(ShopSectionType::Offers, ShopPartType::ForgePassPart); }
    void ScrollToResources();
    void ScrollToUnits() { OpenPanelScrollTo(ShopSectionType::Units, ShopPartType::UnitsPart); }
    void OpenPanelScrollTo(ShopSectionType section, ShopPartType type);

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    Routine ScrollAfterLayout(ShopPart part, Ref<ScrollView> page);
    Routine SmoothScrollTo(Ref<ScrollView> page, float x);
    void LetGo();
    void PlayScaleBump(Ref<SceneObject> part);

    bool hasScrolled = false;
    Ref<ScrollView> moving;  // the page that glides by itself
    RoutineHandle wait, glide;
    Tween bump;
};
