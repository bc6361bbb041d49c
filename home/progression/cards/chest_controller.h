#pragma once
#include <map>
#include <memory>

#include "core/mono_singleton.h"
#include "engine/math/random.h"
#include "player/cards/card_totals_provider.h"
#include "player/cards/chest_data.h"

class ChestRewardManager;

// Opens chests. The kind of the chest and the arena say how much is in it; chance says which of the
// player's cards get the pieces, and cards that lag behind have the better chances.
//
// What came out is paid and kept to be shown by the ChestRewardManager beside it.
class ChestController : public MonoSingleton<ChestController> {
public:
    using ChestType = Chests::ChestType;
    using Batch = std::map<std::pair<ChestType, int>, int>;  // how many of a kind, from which arena

    std::vector<ChestData> chestsData;                                 // set by the scene
    std::shared_ptr<const Chests::ChestRewardsDatabase> chestRewards;  // config/chests, unless set before
    std::shared_ptr<ICardTotalsProvider> totalsProvider;

    Event<ChestType, ChestOpenResult> OnSingleChestOpened;

    bool ClampDistribution = true;  // no card gets much more than its share
    bool ThrowOnMissingRow = false;
    double WeightExponent() const { return weightExponent; }  // 0: all cards have equal chances
    void SetWeightExponent(double value) { weightExponent = std::max(value, 0.0); }
    double MinShareFactor() const { return minShareFactor; }  // of the average; every card gets so much
    void SetMinShareFactor(double value) { minShareFactor = std::clamp(value, 0.0, 1.0); }
    // Without one, a new one.
    void SetRandom(std::shared_ptr<RandomSource> random);

    ChestOpenResult OpenChest(ChestType type, int arena);
    // What to expect. 0 of all where the table has nothing.
    bool TryGetRewardSummary(ChestType type, int arena, ChestRewardSummary& summary) const;
    int GetCardsCount(ChestType type, int arena) const { return SummaryOf(type, arena).Cards; }
    int GetUniqueCardsCount(ChestType type, int arena) const { return SummaryOf(type, arena).UniqueCards; }
    int GetGold(ChestType type, int arena) const { return SummaryOf(type, arena).Gold; }
    // Never none: a chest that nobody has described is an error.
    const ChestData* GetChestData(ChestType type) const;
    // The next better one that can be earned.
    static ChestType GetNextChestType(ChestType current);

    Ref<ChestRewardManager> Rewards() const;
    bool HasQueuedChests() const;
    void ShowChestOpening();

    // How a chest is filled.
    std::vector<std::string> SelectUniqueCards(const CardPieces& totals, int desiredUnique);
    std::vector<int> AllocatePieces(int totalCards, int selectedCount);
    std::vector<int> RoundRobinRandomFromZero(int pieces, int cards);
    void FisherYatesShuffle(std::vector<int>& list);

    // Many chests at once, for working out what they would give: nothing is paid.
    static Batch GroupChests(const std::vector<std::pair<ChestType, int>>& chests);
    std::map<std::string, int> OpenChests(const Batch& batch);
    std::pair<int, int> GetBatchTotals(const Batch& batch) const;  // coins, pieces
    static void SafeAdd(std::map<std::string, int>& map, const std::string& key, int add);

protected:
    void OnInitialized() override;
    virtual void OnChestProcessed(ChestType /*type*/, int /*arena*/, int /*ordinalIndex*/) {}

private:
    ChestRewardSummary SummaryOf(ChestType type, int arena) const;
    void TellMissingRow(ChestType type, int arena) const;
    int Draw(int count) { return random->Range(0, count); }
    // The cards with their shares. None when there is nothing to share, or nobody to get it.
    CardPieces Fill(const ChestRewardSummary& chest, const CardPieces& totals);
    void CutToCap(std::vector<int>& shares, int cap);

    double weightExponent = 1, minShareFactor = 0.8;
    std::shared_ptr<RandomSource> random = std::make_shared<RandomSource>();
};
