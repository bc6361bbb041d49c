#include "home/shell/currency_entry_item.h"

#include "home/store/iap/scroll_to_element.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/lessons/tutorial_controller.h"

void CurrencyEntryItem::OnWoken() {
    auto arenas = ArenaProgressionController::Instance();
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
    if (auto tutorial = TutorialController::Instance()) tutorial->CompleteTutorial(MenuLesson::WhereWildCardsAre);
    ScrollToElement::Instance()->ScrollToWildCards();
}
