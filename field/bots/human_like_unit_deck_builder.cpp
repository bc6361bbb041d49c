#include "field/bots/human_like_unit_deck_builder.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/base/log.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/bots/bot_unit_buying_ab.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_purchase_boost_tracker.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"

namespace Ravelok::HumanLikeBots {

namespace {

using Units = std::vector<Ref<UnitData>>;
using Deck = std::vector<std::shared_ptr<CardData>>;

bool IsLegendary(const Ref<UnitData>& unit) {
    const auto& excluded = HumanLikeBotController::Config().premiumUnitConfig.excludedUnitIds;
    return unit->rarityDesign && unit->rarityDesign->rarityType == RarityType::Legendary &&
           std::ranges::find(excluded, unit->cardID) == excluded.end();
}

bool IsAvailable(const Ref<UnitData>& unit, const HumanLikeBotProfile& profile) {
    if (unit->botSelectOnlyIfOwned && !HumanLikeUnitDeckBuilder::IsUnitOwnedByPlayer(unit->cardID)) return false;
    if (unit->arenaFromWhereBotCanSelectUnit > profile.arenaIndex) return false;
    if (unit->unlockedAtArenaIndex > profile.arenaIndex) return false;
    if (IsLegendary(unit)) return profile.IsPayer() && profile.arenaIndex > 1;
    return unit->unlockedAtArenaIndex >= 0;
}

Ref<UnitData> Take(Units& from, size_t index) {
    Ref<UnitData> unit = from[index];
    from.erase(from.begin() + std::ptrdiff_t(index));
    return unit;
}
Ref<UnitData> TakeAny(Units& from) { return Take(from, size_t(Random::Range(0, int(from.size())))); }

Ref<UnitData> TakeWeighted(Units& from, std::function<float(const UnitData&)> weight) {
    std::vector<float> weights;
    for (const auto& unit : from) weights.push_back(weight(*unit));
    return Take(from, Random::Weighted(weights));
}

// Strong opponents choose strong units, weak ones weak units.
Ref<UnitData> TakeFitting(Units& from, const HumanLikeBotProfile& profile) {
    if (profile.IsWinning()) {
        const bool isChoosy = HumanLikeBotController::Config().winningBotConfig.winIndexAffectsUnitSelection;
        float taste = isChoosy ? 1 + 1.5f * profile.winIndex : 1;
        return TakeWeighted(from, [=](const UnitData& unit) { return std::pow(float(unit.priorityWeight), taste); });
    }
    int most = std::ranges::max(from, {}, [](auto& unit) { return unit->priorityWeight; })->priorityWeight;
    return TakeWeighted(from, [=](const UnitData& unit) { return float(std::max(most + 1 - unit.priorityWeight, 1)); });
}

Units ChooseUnits(const Units& available, const HumanLikeBotProfile& profile) {
    float carelessness =
        profile.IsWinning() ? 0 : HumanLikeBotController::Config().losingBotConfig.randomUnitPickChance;
    Units pool, deck;
    std::ranges::copy_if(available, std::back_inserter(pool), std::not_fn(IsLegendary));
    while (int(deck.size()) < profile.deckSize && !pool.empty()) {
        bool isAny = !profile.IsWinning() && Random::Value() < carelessness;
        deck.push_back(isAny ? TakeAny(pool) : TakeFitting(pool, profile));
    }
    return deck;
}

// They take the places of the units chosen last.
int AddLegendaries(Units& deck, const Units& available, const HumanLikeBotProfile& profile) {
    Units legendary;
    std::ranges::copy_if(available, std::back_inserter(legendary), IsLegendary);
    int added = 0;
    while (profile.IsPayer() && !legendary.empty() && added < std::min(profile.premiumUnitCount, int(deck.size()))) {
        ++added;
        deck.erase(deck.end() - added);
        deck.push_back(profile.IsWinning() ? TakeFitting(legendary, profile) : TakeAny(legendary));
    }
    return added;
}

std::vector<std::string> IdsOf(const Units& units) {
    std::vector<std::string> ids;
    for (const auto& unit : units) ids.push_back(unit->cardID);
    return ids;
}

bool IsKnown(const std::string& id) {
    if (UnitsHolder::Instance()->GetUnitDataById(id)) return true;
    Log::Warning("[HumanLikeBot] Unit ID '" + id + "' not found!");
    return false;
}

// Only of units that the game has.
Deck DeckOf(const std::vector<std::string>& ids, const std::vector<int>& levels) {
    Deck deck;
    for (size_t i = 0; i < ids.size(); ++i)
        if (IsKnown(ids[i])) deck.push_back(std::make_shared<CardData>(ids[i], i < levels.size() ? levels[i] : 0));
    return deck;
}

}  // namespace

bool HumanLikeUnitDeckBuilder::IsUnitOwnedByPlayer(const std::string& cardID) {
    auto cards = CardController::Instance();
    auto card = cards ? cards->GetUnitCardData(cardID) : nullptr;
    return card && card->isUnlocked;
}

Deck HumanLikeUnitDeckBuilder::BuildDeck(HumanLikeBotProfile& profile) {
    if (profile.isUsingFetchedProfile && !profile.unitIds.empty()) return DeckOf(profile.unitIds, profile.unitLevels);

    profile.unitIds = HumanLikeBotController::Config().overrideBotDeckUnitIds;
    std::erase_if(profile.unitIds, std::not_fn(IsKnown));
    if (!profile.unitIds.empty()) {
        profile.availableUnitIds = profile.unitIds;
        profile.deckSize = int(profile.unitIds.size());
    } else {
        Units available;
        std::ranges::copy_if(UnitsHolder::Instance()->units, std::back_inserter(available),
                             [&](auto& unit) { return IsAvailable(unit, profile); });
        if (available.empty()) Log::Warning("[HumanLikeBot] No available units for deck building!");
        BotUnitBuyingAB::TryAugmentHumanLikeAvailableUnits(available, profile);
        Units deck = ChooseUnits(available, profile);
        profile.payerLegendaryCount = AddLegendaries(deck, available, profile);
        profile.unitIds = IdsOf(deck);
        profile.availableUnitIds = IdsOf(available);
    }
    profile.unitLevels = HumanLikeUnitLevelAssigner::AssignLevels(profile, profile.unitIds);
    return DeckOf(profile.unitIds, profile.unitLevels);
}

std::vector<int> HumanLikeUnitLevelAssigner::AssignLevels(HumanLikeBotProfile& profile,
                                                          const std::vector<std::string>& unitIds) {
    float base = float(GetPlayerTop4AverageLevel());
    int equipped = GetPlayerEquippedAverageLevel();
    auto boost = HumanLikePurchaseBoostTracker::Instance();
    if (profile.isPurchaseBoostActive && boost)
        base = Lerp(boost->GetSnapshotUnitLevelAvg(), base,
                    boost->GetBoostInterpolationProgress(profile.winIndex, profile.IsWinning()));
    if (profile.isPurchaseBoostActive && profile.isSnapshotSimilarToPlayer) --base;

    std::vector<int> levels;
    int sum = 0;
    for (size_t i = 0; i < unitIds.size(); ++i) {
        float level = base + float(profile.unitLevelOffset) + Random::Range(-1.f, 1.f);
        if (profile.IsPayer()) level += float(Random::Range(0, 2));
        if (!profile.IsWinning() && !profile.isDomination) level = std::min(level, float(equipped + 2));
        levels.push_back(std::clamp(RoundToInt(level), 0, 99));
        sum += levels.back();
    }
    profile.botAvgUnitLevel = levels.empty() ? 0 : float(sum) / float(levels.size());
    return levels;
}

namespace {

int AverageLevel(CardController::Cards cards, size_t ofBest) {
    std::ranges::sort(cards, std::greater(), [](auto& card) { return card->level; });
    cards.resize(std::min(cards.size(), ofBest));
    float sum = 0;
    for (auto& card : cards) sum += float(card->level);
    return cards.empty() ? 0 : std::max(RoundToInt(sum / float(cards.size())), 0);
}

}  // namespace

int HumanLikeUnitLevelAssigner::GetPlayerTop4AverageLevel() {
    auto cards = CardController::Instance();
    return cards ? AverageLevel(cards->GetUnlockedCards(), 4) : 0;
}
int HumanLikeUnitLevelAssigner::GetPlayerEquippedAverageLevel() {
    auto cards = CardController::Instance();
    return cards ? AverageLevel(cards->GetEquippedCards(), 99) : 0;
}

}  // namespace Ravelok::HumanLikeBots
