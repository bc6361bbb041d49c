#pragma once
#include "core/mono_singleton.h"
#include "home/result/card_rewards_panel.h"
#include "home/store/iap/ui_item.h"

// Fills the cards of the great offers with what they bring, in the shop and in the pop-ups.
class IAP_OffersController : public MonoSingleton<IAP_OffersController> {
public:
    // Set by the scene; a pop-up that is not there stays unfilled. The children of each are prizes
    // (see PrizeDisplayElement), those of the special offer's rewards are plain texts.
    Ref<SceneObject> specialOfferIAPGrid, ultimateUnitPackGrid;
    Ref<SceneObject> specialOfferPopUpCardsParent;
    Ref<SceneObject> forgePassPopUpCardsParent, forgePassTemporaryPopUpCardsParent;
    Ref<SceneObject> resourcesPackPopUpCardsParent;
    Ref<Label> tierTextForgePass, tierTextForgePassTemporary;
    Ref<Tessaro::Internal::IAP::UIItem> resourcesPackPanel, specialOfferPanel;

    // Who buys them gets exactly these.
    std::vector<CardValuePair> cardValuePairsSpecialOffer, cardValuePairsUltimateUnitPack;
    // The pack costs no more than those of its units that the player lacks, one by one.
    bool IsUltimatePackWorthIt() const;

    void PopulateCards(const std::vector<CardValuePair>& cardValuePairs, Ref<SceneObject> cardsParentInUI);
    void PopulateSpecialCardsInPopUp();
    void PopulateForgePassCardsInPopUp(bool isTemporary);
    void PopulateResourcesPackCardsInPopUp();

protected:
    void OnInitialized() override;
};
