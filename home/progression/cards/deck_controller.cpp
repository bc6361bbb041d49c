#include "home/progression/cards/deck_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "field/castle/castle_maker.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"

namespace {

constexpr int beginnersDeck = 2;  // the lessons show how to seat the third unit
constexpr const char* lessonKey = "SeatingLessonBegun";

int DeckSize() { return Ravelok::DeckConfig::GetConfig()->deckSize; }
int EquippedCount() { return int(CardController::Instance()->GetEquippedCards().size()); }

}  // namespace

void DeckController::OnInitialized() {
    if (deckSlotRequirements.empty()) deckSlotRequirements = DeckSlots::Load()->deckSlotRequirements;
    CheckForUnusedEquipSlots();
    CheckIfTooManyEquippedCards();
}

int DeckController::GetNumberOfDeckSlotsAvailable(int arenaIndex, int castleChunks) const {
    return DeckSlots{deckSlotRequirements}.CountOpen(arenaIndex, castleChunks);
}

bool DeckController::IsSlotAvailable(int slotIndex, int arenaIndex, int castleChunks) const {
    auto slot = GetDeckSlotRequirement(slotIndex);
    return slot && slot->IsMet(arenaIndex, castleChunks);
}

std::optional<DeckSlotRequirement> DeckController::GetDeckSlotRequirement(int slotIndex) const {
    if (deckSlotRequirements.empty()) return {};
    return deckSlotRequirements[size_t(std::clamp(slotIndex, 0, int(deckSlotRequirements.size()) - 1))];
}

void DeckController::CheckForUnusedEquipSlots() {
    if (EquippedCount() != beginnersDeck) FillOpenSlots();
}

void DeckController::FillOpenSlots() {
    const int equipped = EquippedCount();
    if (equipped >= DeckSize()) return;
    auto castle = CastleBuildingController::Instance();
    int open = GetNumberOfDeckSlotsAvailable(CurrentArena(), castle->GetCastleChunks());
    if (open <= equipped) return;

    if (castle->castleMaker) castle->castleMaker->RefreshUnits();
    auto cards = CardController::Instance();
    for (int slot = equipped; slot < open; ++slot) {
        auto card = cards->GetUnlockedUnequippedCardWithHighestLevel();
        if (!card) break;
        cards->EquipUnit(card->cardID, slot);
        castle->AddNewUnit(UnitsHolder::Instance()->GetUnitIndexById(card->cardID), true);
    }
}

void DeckController::TeachSeating() {
    auto tutorial = TutorialController::Instance();
    auto save = SaveController::Instance();
    if (!tutorial || !save) return;
    if (EquippedCount() > beginnersDeck) {
        for (int step = MenuLesson::NewCard; step <= MenuLesson::EquipNewCard; ++step) tutorial->CompleteTutorial(step);
    } else if (tutorial->IsTutorialOnEnterSceneOver()) {
        if (save->Load<bool>(lessonKey, false)) FillOpenSlots();
    } else if (tutorial->tutorialIndex == MenuLesson::NewCard &&
               CardController::Instance()->GetUnlockedUnequippedCardWithHighestLevel()) {
        save->Save(lessonKey, false, true);
        tutorial->CompleteTutorial(MenuLesson::NewCard);
    }
}

void DeckController::CheckIfTooManyEquippedCards() {
    for (int surplus = EquippedCount() - DeckSize(); surplus > 0; --surplus)
        if (auto card = CardController::Instance()->UnequipUnitOnLastEquippedPosition())
            CastleBuildingController::Instance()->RemoveUnit(UnitsHolder::Instance()->GetUnitIndexById(card->cardID));
}
