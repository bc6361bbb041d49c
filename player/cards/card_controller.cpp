#include "player/cards/card_controller.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "engine/base/class_state.h"
#include "engine/data/assets.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/rv_upgrade_status.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "player/videos/rewarded_ad_controller.h"

namespace {

constexpr const char* unitsKey = "Units";
constexpr const char* boughtUnitsKey = "UnitsUnlockedWithGems";
constexpr const char* videoStatusKey = "RVUpgradeStatus";

// What every player begins with, in the first slots of the deck.
constexpr const char* starterCards[] = {"Wrecker", "Scout"};

float AverageLevel(const CardController::Cards& cards) {
    float sum = 0;
    for (auto& card : cards) sum += float(card->level + 1);
    return cards.empty() ? 0 : sum / float(cards.size());
}

// Of units that only another version has. The save keeps them.
ClassState<std::vector<CardData>> strangers;

int Held(CurrencyType type) { return CurrencyController::Instance()->GetAmount(type); }

}  // namespace

void CardController::OnInitialized() {
    if (!unitsLevelCostTable) unitsLevelCostTable = Assets<LevelCostTable>::Load("config/level_costs");
    Load();
    maxTotalPieces = unitsLevelCostTable->GetTotalPiecesForMaxLevel();
    if (auto analytics = AnalyticsController::Instance()) analytics->CheckFariyState();
}

void CardController::Load() {
    auto save = SaveController::Instance();
    unitsCards.clear();
    bool isNewGame = !save->Exists(unitsKey);
    strangers->clear();
    for (const CardData& card : save->Load<CardData::SaveData>(unitsKey, true).unitsCards) {
        if (!UnitsHolder::Instance()->GetUnitDataById(card.cardID))
            strangers->push_back(card);
        else if (!GetUnitCardData(card.cardID))
            unitsCards.push_back(std::make_shared<CardData>(card));
    }
    // Lessons once let anybody join.
    for (auto& card : unitsCards)
        if (card->isEquipped && !card->isUnlocked) card->UpdateEquipped(false, -1);
    for (Ref<UnitData> unit : UnitsHolder::Instance()->units)
        if (!GetUnitCardData(unit->cardID)) unitsCards.push_back(std::make_shared<CardData>(unit->cardID, 0));
    if (isNewGame) GiveStarterCards();
    unitsUnlockedWithGems = save->Load<std::vector<std::string>>(boughtUnitsKey, false);
}

void CardController::GiveStarterCards() {
    int slot = 0;
    for (const char* id : starterCards) {
        if (Card card = GetUnitCardData(id)) {
            card->UpdateUnlocked(true);
            card->UpdateEquipped(true, slot++);
        }
    }
    Save();
}

void CardController::Save() {
    CardData::SaveData data;
    for (auto& card : unitsCards) data.unitsCards.push_back(*card);
    std::ranges::copy(*strangers, std::back_inserter(data.unitsCards));
    SaveController::Instance()->Save(unitsKey, true, data);
}

void CardController::SaveAndTell() {
    Save();
    onAnyCardDataChange();
}

CardController::Card CardController::GetUnitCardData(const std::string& id) const {
    auto found = std::ranges::find(unitsCards, id, [](auto& card) { return card->cardID; });
    return found == unitsCards.end() ? nullptr : *found;
}

CardController::Card CardController::GetUnitCardData(Ref<UnitData> unitData) const {
    return unitData ? GetUnitCardData(unitData->cardID) : nullptr;
}

int CardController::GetUnitLevel(const std::string& id) const {
    Card card = GetUnitCardData(id);
    return card ? card->level : 0;
}

int CardController::GetUnitMaxLevel() const { return int(unitsLevelCostTable->entries.size()) - 1; }

template <class Condition>
CardController::Cards CardController::Where(Condition condition) const {
    Cards chosen;
    std::ranges::copy_if(unitsCards, std::back_inserter(chosen), [&](auto& card) { return condition(*card); });
    return chosen;
}

CardController::Cards CardController::GetEquippedCards() const {
    return Where([](const CardData& card) { return card.isEquipped; });
}
CardController::Cards CardController::GetUnlockedCards() const {
    return Where([](const CardData& card) { return card.isUnlocked; });
}
int CardController::GetUnlockedCardsCount() const { return int(GetUnlockedCards().size()); }

float CardController::GetAverageLevelOfEquippedCards() const { return AverageLevel(GetEquippedCards()); }
float CardController::GetAverageLevelCards() const { return AverageLevel(GetUnlockedCards()); }

std::vector<std::pair<std::string, int>> CardController::GetTotalPiecesForUnlockedCards() const {
    std::vector<std::pair<std::string, int>> pieces;
    for (auto& card : GetUnlockedCards()) pieces.emplace_back(card->cardID, std::max(card->totalPieces, 0));
    return pieces;
}

bool CardController::WasUnitUnlockedWithGems(const std::string& id) const {
    return std::ranges::find(unitsUnlockedWithGems, id) != unitsUnlockedWithGems.end();
}

CardController::Cards CardController::GetUnlockableCardsOnArena(int arena) const {
    Cards cards;
    for (Ref<UnitData> unit : UnitsHolder::Instance()->units)
        if (unit->unlockedAtArenaIndex == arena && !WasUnitUnlockedWithGems(unit->cardID))
            cards.push_back(GetUnitCardData(unit));
    return cards;
}

CardController::Cards CardController::GetAllUnlockableCards() const {
    int arena = CurrentArena();
    Cards cards;
    for (Ref<UnitData> unit : UnitsHolder::Instance()->units) {
        if (unit->unlockedAtArenaIndex < 0 || unit->unlockedAtArenaIndex > arena) continue;
        if (Card card = GetUnitCardData(unit); !card->isUnlocked) cards.push_back(card);
    }
    return cards;
}

CardController::Card CardController::GetUnlockedUnequippedCardWithHighestLevel() const {
    Card best;
    for (auto& card : GetUnlockedCards()) {
        if (card->isEquipped) continue;
        bool isBetter =
            !best || card->level > best->level ||
            (card->level == best->level && UnitsHolder::Instance()->CompareRarities(card->cardID, best->cardID));
        if (isBetter) best = card;
    }
    return best;
}

void CardController::UpdateUnitCardData(const std::string& id, int level, int totalPieces, int unusedPieces,
                                        int targetUpgradeLevel) {
    if (Card card = GetUnitCardData(id)) {
        card->UpdateCardData(level, totalPieces, unusedPieces, targetUpgradeLevel);
        SaveAndTell();
    }
}

void CardController::EquipUnit(const std::string& id, int equippedPosition) {
    if (Card card = GetUnitCardData(id)) {
        card->UpdateEquipped(true, equippedPosition);
        SaveAndTell();
    }
}

void CardController::UnequipUnit(const std::string& id) {
    if (Card card = GetUnitCardData(id)) {
        card->UpdateEquipped(false, -1);
        SaveAndTell();
    }
}

CardController::Card CardController::UnequipUnitOnLastEquippedPosition() {
    Cards equipped = GetEquippedCards();
    auto last = std::ranges::max_element(equipped, {}, [](auto& card) { return card->equippedPosition; });
    if (last == equipped.end()) return nullptr;
    UnequipUnit((*last)->cardID);
    return *last;
}

void CardController::UnlockCardFromArena(int arenaIndex) {
    Cards cards = GetUnlockableCardsOnArena(arenaIndex);
    for (auto& card : cards) card->UpdateUnlocked(true);
    if (!cards.empty()) SaveAndTell();
}

void CardController::UnlockSpecificCard(const Card& card) {
    card->UpdateUnlocked(true);
    if (!WasUnitUnlockedWithGems(card->cardID)) {
        unitsUnlockedWithGems.push_back(card->cardID);
        SaveController::Instance()->Save(boughtUnitsKey, false, unitsUnlockedWithGems);
    }
    SaveAndTell();
}

void CardController::CheckAndUnlockAllUnlockableCards(const Card& card) {
    Card own = GetUnitCardData(card->cardID);
    if (!own || own->isUnlocked) return;
    own->UpdateUnlocked(true);
    Save();
}

CardPieces CardController::AddAllPieces(CardPieces pieces) {
    for (auto& [id, left] : pieces) {
        Card card = GetUnitCardData(id);
        if (!card) continue;
        int fitting = std::min(left, std::max(maxTotalPieces - card->totalPieces, 0));
        card->AddNewPieces(fitting);
        left -= fitting;
    }
    SaveAndTell();
    return pieces;
}

void CardController::SetLevelToTargetLevel(const std::string& cardId) {
    Card card = GetUnitCardData(cardId);
    if (!card) return;
    card->level = std::max(card->level, card->targetUpgradeLevel);
    onTargetLevelAssigned();
    OnTimedUnitUpgraded(cardId);
    SaveAndTell();
}

CardController::Price CardController::GetRequiredPricesForUpgrade(int currentLevel) {
    // The next level, as the table counts: from 1.
    return unitsLevelCostTable->GetPriceRequired(currentLevel + 2);
}
int CardController::GetRequiredPiecesForUpgrade(int currentLevel) {
    return GetRequiredPricesForUpgrade(currentLevel).cards;
}
int CardController::GetRequiredCoinForUpgrade(int currentLevel) {
    return GetRequiredPricesForUpgrade(currentLevel).coins;
}

int CardController::GetTotalPiecesCostForMaxUpgrade(int currentLevel, int levelsToUpgrade) {
    int sum = 0;
    for (int i = 0; i < levelsToUpgrade; ++i) sum += GetRequiredPiecesForUpgrade(currentLevel + i);
    return sum;
}
int CardController::GetTotalCoinCostForMaxUpgrade(int currentLevel, int levelsToUpgrade) {
    int sum = 0;
    for (int i = 0; i < levelsToUpgrade; ++i) sum += GetRequiredCoinForUpgrade(currentLevel + i);
    return sum;
}

void CardController::UpgradeUnit(const Card& card, bool /*isFromRV*/, int targetUpgradeLevel) {
    int price = GetRequiredPiecesForUpgrade(card->level);
    int missing = std::max(price - card->unusedPieces, 0);
    int newLevel = targetUpgradeLevel < 0 ? card->level + 1 : card->level;
    // Wild cards stand in for missing pieces, and count as received ones.
    UpdateUnitCardData(card->cardID, newLevel, card->totalPieces + missing, card->unusedPieces + missing - price,
                       targetUpgradeLevel);
    if (missing == 0) return;
    CurrencyController::Instance()->ChangeAmount(CurrencyType::WildCard, -missing, PlacementType::Unit_Upgrade);
    if (auto analytics = AnalyticsController::Instance()) analytics->TrackCardCostEvent(missing, "角色升级");
}

void CardController::MaxUpgradeUnit(const Card& card, int levelsToUpgrade, int targetUpgradeLevel) {
    int price = GetTotalPiecesCostForMaxUpgrade(card->level, levelsToUpgrade);
    int newLevel = targetUpgradeLevel < 0 ? card->level + levelsToUpgrade : card->level;
    UpdateUnitCardData(card->cardID, newLevel, card->totalPieces, card->unusedPieces - price, targetUpgradeLevel);
}

int CardController::GetMaxUpgradeLevels(const Card& card) {
    if (!card || !card->isUnlocked) return 0;
    int pieces = card->unusedPieces, coins = Held(CurrencyType::Coin);
    int levels = 0;
    for (; card->level + levels < GetUnitMaxLevel(); ++levels) {
        Price price = GetRequiredPricesForUpgrade(card->level + levels);
        pieces -= price.cards;
        coins -= price.coins;
        if (pieces < 0 || coins < 0) break;
    }
    return levels;
}

// Whether the card is owned, can still grow, and has the pieces for it, wild ones included.
bool CardController::HasPiecesForNextLevel(const CardData& card) {
    return card.isUnlocked && card.level < GetUnitMaxLevel() &&
           card.unusedPieces + Held(CurrencyType::WildCard) >= GetRequiredPiecesForUpgrade(card.level);
}

bool CardController::CanUpgrade(const Card& card) {
    Card own = card ? GetUnitCardData(card->cardID) : nullptr;
    return own && HasPiecesForNextLevel(*own) && Held(CurrencyType::Coin) >= GetRequiredCoinForUpgrade(own->level);
}

bool CardController::CanUpgradeAny(int& requiredCoin) {
    std::optional<int> lowest;
    for (auto& card : unitsCards) {
        if (!HasPiecesForNextLevel(*card)) continue;
        int coins = GetRequiredCoinForUpgrade(card->level);
        lowest = std::min(lowest.value_or(coins), coins);
    }
    requiredCoin = lowest.value_or(0);
    return lowest.has_value();
}

bool CardController::CanShowRV(const std::string& cardID, bool ifNeverLevelled) {
    for (auto& status : SaveController::Instance()->Load<std::vector<RVUpgradeStatus>>(videoStatusKey, false))
        if (status.ID == cardID) return status.canShowRV;
    return ifNeverLevelled;
}

bool CardController::CanBeUpgraded(const Card& card) {
    return card->level < GetUnitMaxLevel() && (CanUpgrade(card) || CanShowRV(card->cardID, false));
}

bool CardController::IsRVAvailableForUnit(const std::string& cardID) {
    return CanShowRV(cardID, true) && TutorialController::Instance()->AreVideosOffered() &&
           RewardedAdController::Instance()->GetWatchedRVCnt(rvID) < dailyLimit;
}

int CardController::GetNumberOfUpgradesAvailable() {
    return int(std::ranges::count_if(unitsCards, [this](auto& card) {
        return HasPiecesForNextLevel(*card) && (Held(CurrencyType::Coin) >= GetRequiredCoinForUpgrade(card->level) ||
                                                IsRVAvailableForUnit(card->cardID));
    }));
}
