/*
 * Leads from a currency's counter to its place in the store. The plus button's active state is the
 * switch for all four ways: while it is off, a tap does nothing.
 */
#include "ui/shell/currency_entry_item.h"

#include "battle/result/arena_progression_controller.h"
#include "retention/tutorial/tutorial_controller.h"
#include "store/iap/scroll_to_element.h"

void CurrencyEntryItem::OnWoken() {
    auto arenas = ArenaProgressionController::Instance();
    // Looked at only on waking: an index of 0 or less hides the button, and nothing here brings it
    // back later. Without an arena controller it stays as the scene has it.
    if (arenas && arenas->GetCurrentArenaIndex() <= 0) plusButton->SetActive(false);
}

void CurrencyEntryItem::ScrollToCoins() {
    if (plusButton->IsActive()) ScrollToElement::Instance()->ScrollToCoins();
}

void CurrencyEntryItem::ScrollToWood() {
    if (plusButton->IsActive()) ScrollToElement::Instance()->ScrollToWood();
}

void CurrencyEntryItem::ScrollToGems() {
    if (plusButton->IsActive()) ScrollToElement::Instance()->ScrollToGems();
}

void CurrencyEntryItem::ScrollToWildCards() {
    if (!plusButton->IsActive()) return;
    if (auto tutorial = TutorialController::Instance()) tutorial->CompleteTutorial(18, false);
    ScrollToElement::Instance()->ScrollToWildCards();
}
