#pragma once
#include "engine/object/component.h"

class InputField;

// The cheats for what the shop offers for a time: events with their chains of presents, the offers that come up by
// themselves, and the piggy bank.
class OfferCheats : public Component {
public:
    Ref<InputField> eventDays, bankTier;  // set by the scene

    void StartNextEvent();
    // For events alone: all of them begin anew on that day. 0 leads back to today.
    void PassEventDays();
    void ForgetEvents();
    void WriteEventsDown();

    void OpenChain();
    // Those that cost money are free.
    void ClaimStep();
    void ClaimStepAtOnce();
    void ClaimUntilPaidStep();
    void ClaimUntilMilestone();
    void AddTokens();
    void RepeatChain();
    void RebuildChain();

    // As soon as the menu is free, however few battles were fought since the last one.
    void ShowOffer();
    void CloseOffers();

    void SetBankTier();
    void FillBank();
    void BuyBank();
    void WinForBank();
    void SwingBank();
    void HoldBank();
    void EmptyBank();
};
