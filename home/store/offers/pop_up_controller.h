#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/mono_singleton.h"

class PopUp;

// Brings up the offers over the menu: one at a time, only when nothing else is going on, and
// not too often. What the player owns, or can't use yet, is not offered. They take turns: none
// comes again before each of the others was seen.
class PopUpController : public MonoSingleton<PopUpController> {
public:
    static constexpr const char* SpecialOfferPopupId = "ravelok.special.offer";
    static constexpr const char* UltimatePackId = "ravelok.ultimate.unit";
    static constexpr const char* ForgePassPopupId = "ravelok.pass.forge";
    static constexpr const char* ForgePassTemporaryPopupId = "ravelok.pass.forge.temporary";
    static constexpr const char* NoRVPopupId = "ravelok.ads.no_video";
    static constexpr const char* NoRVTemporaryPopupId = "ravelok.ads.no_video.temporary";
    static constexpr int MainMenuOpenShowThreshold = 3;

    struct Offer {
        std::string id;  // of the product that it sells
        Ref<PopUp> popUp;
        std::function<void()> fill;  // writes what it brings right now; may be absent
    };

    // Set by the scene.
    std::vector<Offer> offers;
    std::vector<Ref<PopUp>> otherPopUps;  // with timetables of their own
    int showEveryN = 1;                   // after every so many battles
    std::string prioritizedPopupId;       // comes out of turn, at this chance
    float prioritizedPickChance = 0.8f;
    std::string losePopupId = "ravelok.loss.offer";

    bool IsPopUpOpen() const;

    // The first time in the menu since the game was started.
    void ShowPopUpAtStart();
    // After the last battle was paid out.
    void ShowAfterBattle();
    // One offer, as soon as the menu is free. For whoever runs it.
    Routine WaitForPurchaseInitial() { return OfferInMenu(true); }
    // Every few visits to the menu.
    void OnMainMenuOpened();
    // Once, as soon as the player knows the castle or starts the game anew, the special offer comes up by itself.
    bool CheckShowSpecialOffer(bool isStart);

    void ShowRandomPopUp();
    // The next one comes up however few battles were fought since the last.
    void ForceShowOnce() { forceShowNext = true; }
    void HideAll();
    // The next one to come up, instead of any other.
    void ForceShowPopupOnce(const std::string& popupId);
    void ForceRealShowPopupOnce(const std::string& popupId);
    // A battle was lost: help is offered for a day, and then not again for another.
    void ForceShowLosePopup();
    void OpenLoseOfferFromButton() { ForceRealShowPopupOnce(losePopupId); }
    static bool HasForcedPopup();

    // How many times one could have come up since the player came back to the game.
    static int GetSessionGamesPlayed();
    // The place of the offer that a shuffled round would show next, or -1. Which one comes up is decided otherwise.
    static int GetUpcomingChildIndex();

    void OnStarted() override;

protected:
    void OnInitialized() override;

private:
    Routine OfferInMenu(bool isDue);
    static bool ShowMissingPurchases();

    const Offer* Find(const std::string& id) const;
    bool IsBlocked(const std::string& id) const;
    bool IsBlockedByPurchaseState(const std::string& id) const;
    bool IsSelectableNormally(const std::string& id) const;
    bool CanBePicked(const Offer& offer) const { return !IsBlocked(offer.id) && IsSelectableNormally(offer.id); }
    const Offer* PickNextNonPriorityPopup() const;
    void Open(const Offer& offer);
    void AdvanceRound(int shown) const;

    int menuEnteredCnt = -1;  // coming from a battle doesn't count
    bool forceShowNext = false, isStarterPackDue = false;
    RoutineHandle waiting;
};
