#pragma once
#include <memory>

#include "core/mono_singleton.h"
#include "player/cards/card_data.h"
#include "player/cards/chest_data.h"
#include "player/cards/level_cost_table.h"

struct UnitData;

// The player's unit cards: one for each unit of the catalogue, owned or not. Levels are
// counted from 0 here. Nobody is asked for coins: whoever sells a level takes them first.
class CardController : public MonoSingleton<CardController> {
public:
    using Card = std::shared_ptr<CardData>;
    using Cards = std::vector<Card>;
    using Price = LevelCostTable::Price;

    static constexpr const char* rvID = "RV_Upgrade_Unit";
    static constexpr int dailyLimit = 4;

    Cards unitsCards;
    std::shared_ptr<LevelCostTable> unitsLevelCostTable;  // config/level_costs, unless set before
    int maxTotalPieces = 0;                               // more pieces than this no card takes
    std::vector<std::string> unitsUnlockedWithGems;

    Event<> onAnyCardDataChange;
    Event<> onTargetLevelAssigned;
    Event<std::string> OnTimedUnitUpgraded;  // the card's id

    // None when there is no such card.
    Card GetUnitCardData(const std::string& id) const;
    Card GetUnitCardData(Ref<UnitData> unitData) const;
    int GetUnitLevel(const std::string& id) const;
    Cards& GetUnitsCardsData() { return unitsCards; }
    int GetUnitMaxLevel() const;
    Cards GetEquippedCards() const;
    Cards GetUnlockedCards() const;
    int GetUnlockedCardsCount() const;
    // As the player reads levels: from 1.
    float GetAverageLevelOfEquippedCards() const;
    float GetAverageLevelCards() const;
    // In the order of the collection: the id of each unlocked card with its pieces.
    std::vector<std::pair<std::string, int>> GetTotalPiecesForUnlockedCards() const;
    bool WasUnitUnlockedWithGems(const std::string& id) const;
    Cards GetUnlockableCardsOnArena(int arena) const;
    Cards GetAllUnlockableCards() const;
    Card GetUnlockedUnequippedCardWithHighestLevel() const;

    void UpdateUnitCardData(const std::string& id, int level, int totalPieces, int unusedPieces,
                            int targetUpgradeLevel = -1);
    void EquipUnit(const std::string& id, int equippedPosition);
    void UnequipUnit(const std::string& id);
    Card UnequipUnitOnLastEquippedPosition();
    void UnlockCardFromArena(int arenaIndex);
    void UnlockSpecificCard(const Card& card);
    void CheckAndUnlockAllUnlockableCards(const Card& card);
    // Gives back the pieces that did not fit.
    int AddPieces(const std::string& id, int pieces) { return AddAllPieces({{id, pieces}}).front().second; }
    CardPieces AddAllPieces(CardPieces pieces);
    void SetLevelToTargetLevel(const std::string& cardId);
    void Save();

    int GetRequiredPiecesForUpgrade(int currentLevel);
    int GetRequiredCoinForUpgrade(int currentLevel);
    Price GetRequiredPricesForUpgrade(int currentLevel);
    int GetTotalPiecesCostForMaxUpgrade(int currentLevel, int levelsToUpgrade);
    int GetTotalCoinCostForMaxUpgrade(int currentLevel, int levelsToUpgrade);
    // With a target level the card keeps its level until SetLevelToTargetLevel.
    void UpgradeUnit(const Card& card, bool isFromRV = false, int targetUpgradeLevel = -1);
    void MaxUpgradeUnit(const Card& card, int levelsToUpgrade, int targetUpgradeLevel = -1);
    int GetMaxUpgradeLevels(const Card& card);
    bool CanUpgrade(const Card& card);
    bool CanUpgradeAny(int& requiredCoin);
    bool CanBeUpgraded(const Card& card);
    bool IsRVAvailableForUnit(const std::string& cardID);
    int GetNumberOfUpgradesAvailable();

protected:
    void OnInitialized() override;

private:
    void Load();
    void GiveStarterCards();
    template <class Condition>
    Cards Where(Condition condition) const;
    bool HasPiecesForNextLevel(const CardData& card);
    static bool CanShowRV(const std::string& cardID, bool ifNeverLevelled);
    void SaveAndTell();
};
