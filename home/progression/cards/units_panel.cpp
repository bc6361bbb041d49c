#include "home/progression/cards/units_panel.h"

#include <algorithm>

#include "core/game_settings.h"
#include "engine/base/log.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/layout.h"
#include "field/battlefield/camera_controller.h"
#include "field/castle/castle_maker.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/wild_cards_onboarding_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/trainers_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/engineers_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/motion/tween_helpers.h"
#include "ui/panel_controller.h"

namespace {

constexpr float secondsToLook = 0.5f;

int DeckSize() { return Ravelok::DeckConfig::GetConfig()->deckSize; }

int OpenSlots() {
    return DeckController::Instance()->GetNumberOfDeckSlotsAvailable(
        CurrentArena(), CastleBuildingController::Instance()->GetCastleChunks());
}

void ShowAll(const UnitsPanel::Headers& headers, bool isShown) {
    for (const auto& header : headers) header->SetActive(isShown);
}

Ref<MenuUnitItem> ShownCardOf(const UnitsPanel::Items& items, const std::string& cardId) {
    for (const auto& item : items)
        if (item->Object()->IsActive() && item->cachedData && item->cachedData->cardID == cardId) return item;
    return nullptr;
}

Ref<MenuUnitItem> FirstShown(const UnitsPanel::Items& items) {
    const auto shown = std::ranges::find_if(items, [](const auto& item) { return item->Object()->IsActive(); });
    return shown == items.end() ? nullptr : *shown;
}

// The calendar of these days ends with this unit.
bool IsInCalendar(const CardData& card) {
    auto streak = LoginStreakController::Instance();
    return streak && streak->IsEndingWithAUnit() && streak->FinalUnitRewardID() == card.cardID;
}

}  // namespace

void UnitsPanel::Init() {
    Panel::Init();
    // The window opens by growing wider.
    if (windowRect) windowRect->onResized.Add(this, &UnitsPanel::LayOut);
}

void UnitsPanel::PrepareCards() {
    const auto add = [&](const Ref<SceneObject>& parent) {
        return Instantiate(uiCardPrefab, parent)->Get<MenuUnitItem>();
    };
    for (int i = 0; i < DeckSize(); ++i) {
        equippedUnitItems.push_back(add(equippedParent));
        emptySlots.push_back(Instantiate(emptySlotPrefab, equippedParent)->Get<MenuUnitEmptySlot>());
    }
    for (const auto& unit : UnitsHolder::Instance()->units) {
        collectionCards.push_back(add(unlockedParent));
        if (IsPremiumUnit(unit))
            lockedPremiumCards.push_back(add(lockedPremiumParent));
        else
            lockedCards.push_back(add(lockedParent));
    }
    shakeTweens.resize(equippedUnitItems.size());
    auto tutorial = TutorialController::Instance();
    if (tutorial && !equippedUnitItems.empty()) tutorial->AssignFirstUpgradeCard(equippedUnitItems[0]->Object());
    if (tutorial && !collectionCards.empty()) tutorial->AssignNewCard(collectionCards[0]->Object());
}

void UnitsPanel::Open(float animTime, bool animateFade) {
    if (auto editor = CastleBuildingController::Instance(); editor && editor->castleMaker)
        editor->castleMaker->HideScafolding();
    if (auto engineers = EngineersController::Instance()) engineers->DestroyEngineers();
    ScrollToTop();
    Panel::Open(animTime, animateFade);
    if (windowRect) UIAnimHelpers::CollapseWidthThenOpen(windowRect, 0.75f);
    UpdateCards();
    UpdateSelectedUnitBorder(nullptr);
    if (auto camera = CameraController::Instance()) camera->ToggleMenuUnitCamera(false);
    auto tutorial = TutorialController::Instance();
    if (auto card = FirstShown(collectionCards);
        card && tutorial && tutorial->tutorialIndex == MenuLesson::OpenUnitsForIt)
        ScrollToTarget(card->Get<UiRect>(), false);
    CardController::Instance()->onTargetLevelAssigned.Add(this, &UnitsPanel::UpdateCards);
    After(secondsToLook, [this] { CheckWildCardsTutorial(); });
}

void UnitsPanel::Close(float animTime, bool animateFade) {
    const bool wasOpen = isOpen;
    Panel::Close(animTime, animateFade);
    if (auto cards = CardController::Instance()) cards->onTargetLevelAssigned.Remove(this, &UnitsPanel::UpdateCards);
    unseenUnitUpgradesRoutine.Stop();
    // Every panel is closed once when the scene begins: nothing has been taken away then.
    if (!wasOpen) return;
    if (auto editor = CastleBuildingController::Instance(); editor && editor->castleMaker) {
        editor->StopTutorial(false);
        editor->castleMaker->Build(true, true);
    }
    if (auto engineers = EngineersController::Instance()) engineers->SpawnEngineers();
}

// Wild cards.

void UnitsPanel::CheckWildCardsTutorial() {
    auto tutorial = TutorialController::Instance();
    auto jobs = TimedUnitsUpgradeController::Instance();
    auto trainers = TrainersController::Instance();
    auto page = PanelController::Find<UnitPanel>();
    if (!isOpen || (page && page->isOpen) || !tutorial || tutorial->tutorialIndex != MenuLesson::FirstWildCards) return;
    const bool takesTime = Ravelok::UnitProgression::GetConfig()->timedUpgrading;
    if (takesTime && trainers && trainers->GetAvaiableTrainer() < 0) return;
    auto cards = CardController::Instance();
    auto deck = cards->GetEquippedCards();
    const auto missing = [&](const Card& card) {
        return cards->GetRequiredPiecesForUpgrade(card->level) - card->unusedPieces;
    };
    // Where no pieces are missing there is nothing to be seen of wild cards.
    std::erase_if(deck, [&](const Card& card) {
        return card->level >= cards->GetUnitMaxLevel() || missing(card) <= 0 ||
               (jobs && jobs->CheckIfUpgrading(card->cardID));
    });
    const auto nearest = std::ranges::min_element(deck, {}, missing);
    if (nearest != deck.end()) StartWildCardsOnboardingTutorial(*nearest);
}

void UnitsPanel::StartWildCardsOnboardingTutorial(const Card& cardData) {
    auto panels = PanelController::Instance();
    auto gift = panels->GetPanel<WildCardsOnboardingPanel>();
    if (!gift) return;
    gift->SetData(cardData);
    panels->OpenSinglePanel(gift);
}

// Filling the cards.

void UnitsPanel::UpdateCards() {
    Log::Info("刷新UI");
    if (emptySlots.empty()) PrepareCards();  // dozens of them, which the menu needn't wait for
    const int slots = OpenSlots();
    DropCardsWithoutSlot(slots);
    ShowDeck(slots);
    ShowLists();
    LayOut();
    // Whoever waits at home can be taught to join the deck.
    auto tutorial = TutorialController::Instance();
    if (auto card = FirstShown(collectionCards); card && tutorial) tutorial->AssignEquippingCard(card->Object());
    auto jobs = TimedUnitsUpgradeController::Instance();
    if (!IsActiveAndEnabled()) return;
    if (!jobs || !Ravelok::UnitProgression::GetConfig()->timedUpgrading || jobs->unseenUnitUpgrades.empty()) return;
    unseenUnitUpgradesRoutine.Stop();
    unseenUnitUpgradesRoutine = Start(PlayUnseenUnitUpgrades(jobs->unseenUnitUpgrades));
    jobs->ClearUnseenUnitUpgrades();
}

void UnitsPanel::DropCardsWithoutSlot(int slots) {
    auto cards = CardController::Instance();
    const auto equipped = cards->GetEquippedCards();
    for (size_t i = size_t(std::max(slots, 0)); i < equipped.size(); ++i) {
        cards->UnequipUnit(equipped[i]->cardID);
        CastleBuildingController::Instance()->RemoveUnit(
            UnitsHolder::Instance()->GetUnitIndexById(equipped[i]->cardID));
    }
}

// In the order of their positions, also when one of them has become free.
void UnitsPanel::ShowDeck(int slots) {
    auto equipped = CardController::Instance()->GetEquippedCards();
    std::ranges::stable_sort(equipped, {}, [](const Card& card) { return card->equippedPosition; });
    auto deck = DeckController::Instance();
    for (int i = 0; i < int(equippedUnitItems.size()); ++i) {
        const bool isTaken = i < int(equipped.size());
        const auto& item = equippedUnitItems[size_t(i)];
        const auto& slot = emptySlots[size_t(i)];
        item->Object()->SetActive(isTaken);
        slot->Object()->SetActive(!isTaken);
        if (isTaken)
            item->SetData(equipped[size_t(i)], true, MenuUnitItem::PlainLock);
        else
            slot->SetData(deck->GetDeckSlotRequirement(i).value_or(DeckSlotRequirement()), i >= slots);
    }
}

std::vector<Ref<UnitData>> UnitsPanel::GetUnitsOrdered(std::vector<Ref<UnitData>> units) {
    std::ranges::stable_sort(units, {}, [](const Ref<UnitData>& unit) { return unit->unlockedAtArenaIndex; });
    return units;
}

void UnitsPanel::ShowLists() {
    auto cards = CardController::Instance();
    struct List {
        Items& items;
        size_t next = 0;
        bool hasAny = false;

        void Take(const Card& card, bool isShown, bool isUnlocked, int arena) {
            const auto& item = items.at(next++);
            item->Object()->SetActive(isShown);
            if (isShown) item->SetData(card, isUnlocked, arena);
            hasAny |= isShown;
        }
    };
    List owned{collectionCards}, locked{lockedCards}, premium{lockedPremiumCards};
    for (const auto& unit : GetUnitsOrdered(UnitsHolder::Instance()->units)) {
        const Card card = cards->GetUnitCardData(unit);
        const int arena = unit->unlockedAtArenaIndex + 1;
        owned.Take(card, card->isUnlocked && !card->isEquipped, true, MenuUnitItem::PlainLock);
        if (IsPremiumUnit(unit))
            premium.Take(card, !card->isUnlocked && (!unit->isUnlockedInLoginStreak || IsInCalendar(*card)), false,
                         unit->isSoftPremium ? arena : MenuUnitItem::PremiumLock);
        else
            locked.Take(card, !card->isUnlocked, false, arena);
    }
    ShowAll(collectionPresentationObjects, owned.hasAny);
    ShowAll(lockedPresentationObjects, locked.hasAny);
    ShowAll(lockedPremiumPresentationObjects, premium.hasAny);
}

void UnitsPanel::LayOut() {
    if (auto layout = scrollRect ? scrollRect->content->Get<LayoutGroup>() : nullptr) layout->LayOutSoon();
    for (const auto& parent : {equippedParent, unlockedParent, lockedParent, lockedPremiumParent})
        if (auto layout = parent->Get<LayoutGroup>()) layout->LayOutSoon();
}

void UnitsPanel::UpdateSelectedUnitBorder(const Card& checkCardData) {
    StopEquippingProcess();
    for (const Items* items : {&equippedUnitItems, &collectionCards, &lockedCards, &lockedPremiumCards})
        for (const auto& item : *items)
            if (item && item->Object()->IsActive())
                item->SetCardSelected(checkCardData && item->cachedData &&
                                      item->cachedData->cardID == checkCardData->cardID);
}

Ref<SceneObject> UnitsPanel::FindCardObject(const std::string& cardId) const {
    for (const Items* items : {&equippedUnitItems, &collectionCards, &lockedCards, &lockedPremiumCards})
        if (const auto item = ShownCardOf(*items, cardId)) return item->Object();
    return nullptr;
}

// One card for another.

void UnitsPanel::EquipProcess(const Card& equippingCardData) {
    ScrollToTop();
    if (equippingUnitItem) {
        equippingUnitItem->Object()->SetActive(DeckSize() <= 4);
        if (DeckSize() <= 4) equippingUnitItem->SetData(equippingCardData, true, MenuUnitItem::PlainLock);
    }
    OnEquippingAnimate(true);
    for (const auto& item : equippedUnitItems) item->ListenForReplacement();
}

void UnitsPanel::StopEquippingProcess() {
    OnEquippingAnimate(false);
    for (const auto& item : equippedUnitItems) item->ListenForShowCardInfo();
}

void UnitsPanel::OnEquippingAnimate(bool shouldAnimate) {
    if (equippingGO) equippingGO->SetActive(shouldAnimate);
    if (scrollRect) scrollRect->followsTouch = !shouldAnimate;
    const size_t equipped = CardController::Instance()->GetEquippedCards().size();
    for (size_t i = 0; i < std::min(equipped, shakeTweens.size()); ++i) {
        Ref<SceneObject> card = equippedUnitItems[i]->Object();
        Tween& shake = shakeTweens[i];
        if (!shouldAnimate) {
            shake.Kill();
            shake = {};
            card->transform.SetLocalAngle(0);
        } else if (!shake.IsRunning()) {
            card->transform.SetLocalAngle(-maxShakeAngle);
            shake = Tweens::Turn(card, maxShakeAngle, shakeDuration)
                        .Eased(Ease::InOutSine)
                        .Repeated(Forever, Loop::ThereAndBack);
        }
    }
}

void UnitsPanel::EquipAndReplace(const Card& replacingCard) {
    auto panels = PanelController::Instance();
    auto page = panels->GetPanel<UnitPanel>();
    const Card newcomer = page ? page->GetCachedData() : nullptr;
    if (!replacingCard || !newcomer || !replacingCard->isEquipped) return;
    auto cards = CardController::Instance();
    auto castle = CastleBuildingController::Instance();
    auto units = UnitsHolder::Instance();
    const int position = replacingCard->equippedPosition;
    cards->UnequipUnit(replacingCard->cardID);
    castle->RemoveUnit(units->GetUnitIndexById(replacingCard->cardID));
    cards->EquipUnit(newcomer->cardID, position);
    castle->AddNewUnit(units->GetUnitIndexById(newcomer->cardID), false);
    OnEquippingAnimate(false);
    UpdateCards();
    UpdateSelectedUnitBorder(nullptr);
    panels->CloseSinglePanel(page);
}

// Scrolling.

void UnitsPanel::ScrollToTop() {
    if (scrollRect) scrollRect->SetNormalizedPosition({1, 1});
}

void UnitsPanel::ScrollToTarget(Ref<UiRect> target, bool smooth) {
    if (!target || !scrollRect || !IsActiveAndEnabled()) return;
    scrollRoutine.Stop();
    scrollRoutine = Start(ScrollIE(target, smooth));
}

// Content only moves upwards, until the card is in the middle.
Routine UnitsPanel::ScrollIE(Ref<UiRect> target, bool smooth) {
    co_await NextFrame();
    if (!target) co_return;
    const auto window = scrollRect->Get<UiRect>(), content = scrollRect->content;
    const Vec2 card = window->Place().ToLocal(target->Place().ToWorld(target->Local().Centre())).XY();
    const float way = std::max(window->Local().Centre().y - card.y, 0.f);
    const Vec2 start = content->AnchoredPosition(), end = start + Vec2(0, way);
    for (float t = 0; smooth && t < 1; t += Time::Delta() * 5) {
        scrollRect->Lead(LerpUnclamped(start, end, t));
        co_await NextFrame();
    }
    scrollRect->Lead(end);
}

Routine UnitsPanel::PlayUnseenUnitUpgrades(std::vector<std::string> units) {
    co_await Seconds(0.5f);
    for (const std::string& unit : units) {
        auto card = ShownCardOf(equippedUnitItems, unit);
        if (!card) card = ShownCardOf(collectionCards, unit);
        if (card) card->PlayUnitUpgradedEffect();
        co_await Seconds(0.375f);
    }
}
