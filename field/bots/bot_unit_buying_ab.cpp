/*
 * Gives opponents units of later arenas, as if they had bought them. PickFutureUnit makes a
 * weighted draw from the catalogue; a regular bot gets the unit in place of one in its deck, a
 * human-like one on top of those it may choose from. Both paths put the drawn unit into the list
 * before they draw again, which keeps the same unit from coming twice. At arena 1 or below nothing
 * is changed.
 */
#include "field/bots/bot_unit_buying_ab.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/game_settings.h"
#include "engine/math/random.h"
#include "field/bots/human_like_bot_profile.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/catalogue/units_holder.h"

namespace {

using Deck = BotUnitBuyingAB::Deck;

bool IsLegendary(const Ref<UnitData>& unit) {
    return unit->rarityDesign && unit->rarityDesign->rarityType == RarityType::Legendary;
}

bool Contains(const Deck& deck, const Ref<UnitData>& unit) { return std::ranges::find(deck, unit) != deck.end(); }

// The sooner the unit's arena comes, the more likely it was bought. None when there is nothing new.
Ref<UnitData> PickFutureUnit(int arena, const Deck& owned, bool canBeCrow) {
    Deck candidates;
    std::vector<float> weights;
    for (const auto& unit : UnitsHolder::Instance()->units) {
        if (unit->unlockedAtArenaIndex <= arena || Contains(owned, unit)) continue;
        // Of the legendary units only this one can pass, and only where the caller allows it:
        // regular decks do, human-like bots do not.
        if (IsLegendary(unit) && !(canBeCrow && unit->cardID == "Crow")) continue;
        candidates.push_back(unit);
        // The filter above leaves a gap of at least 1, so this never divides by zero. A gap of 1
        // weighs 1, of 2 about 0.42, of 4 about 0.18. Weights and candidates grow in step, because
        // the drawn index is used for both.
        weights.push_back(1 / std::pow(float(unit->unlockedAtArenaIndex - arena), 1.25f));
    }
    if (candidates.empty()) return nullptr;
    return candidates[Random::Weighted(weights)];
}

}  // namespace

bool BotUnitBuyingAB::IsEnabled() { return Ravelok::IAPStore::GetConfig()->canBuyUnits; }

void BotUnitBuyingAB::TryApplyToRegularBotDeck(Deck& deck) {
    if (IsEnabled()) TryApplyToRegularBotDeck(deck, CurrentArena());
}

void BotUnitBuyingAB::TryApplyToRegularBotDeck(Deck& deck, int currentArena, std::vector<int>* boughtIndicesOut) {
    TryApplyToRegularBotDeckForDebug(deck, currentArena, IsEnabled(), boughtIndicesOut);
}

void BotUnitBuyingAB::TryApplyToRegularBotDeckForDebug(Deck& deck, int currentArena, bool enabled,
                                                       std::vector<int>* boughtIndicesOut) {
    constexpr size_t slotsInPlay = 4;
    if (!enabled || currentArena <= 1) return;
    float roll = Random::Value();
    // A roll of 0.05 wants two units, 0.2 one, 0.5 none.
    int wanted = roll < 0.1f ? 2 : roll < 0.3f ? 1 : 0;

    std::vector<int> slots(std::min(deck.size(), slotsInPlay));
    std::iota(slots.begin(), slots.end(), 0);
    // Shuffled, so that the slots are random but differ, and a second purchase cannot overwrite
    // the first.
    for (size_t i = 0; i < slots.size(); ++i)
        std::swap(slots[i], slots[size_t(Random::Range(int(i), int(slots.size())))]);
    for (int slot : slots) {
        if (wanted == 0) return;
        Ref<UnitData> bought = PickFutureUnit(currentArena, deck, true);
        if (!bought) return;
        deck[size_t(slot)] = bought;
        if (boughtIndicesOut) boughtIndicesOut->push_back(slot);
        --wanted;
    }
}

Deck BotUnitBuyingAB::TryAugmentHumanLikeAvailableUnits(Deck& availableUnits,
                                                        Ravelok::HumanLikeBots::HumanLikeBotProfile& profile) {
    return TryAugmentHumanLikeAvailableUnitsForDebug(availableUnits, profile, IsEnabled());
}

Deck BotUnitBuyingAB::TryAugmentHumanLikeAvailableUnitsForDebug(Deck& availableUnits,
                                                                Ravelok::HumanLikeBots::HumanLikeBotProfile& profile,
                                                                bool enabled) {
    // The purchase fields of the profile keep what they held before.
    if (!enabled || profile.arenaIndex <= 1) return {};
    profile.gemBuyRollValue = Random::Value();
    profile.gemBuyTriggered = profile.gemBuyRollValue < (profile.IsPayer() ? 0.9f : 0.3f);
    // The upper bound is left out, so a payer wants two to six.
    profile.gemBuyDesiredCount = !profile.gemBuyTriggered ? 0 : profile.IsPayer() ? Random::Range(2, 7) : 1;

    Deck bought;
    // Ends early when no new unit is left; the added count then stays below the desired one.
    while (int(bought.size()) < profile.gemBuyDesiredCount) {
        Ref<UnitData> unit = PickFutureUnit(profile.arenaIndex, availableUnits, false);
        if (!unit) break;
        availableUnits.push_back(unit);
        bought.push_back(unit);
        profile.gemBuyAddedUnitIds.push_back(unit->cardID);
    }
    profile.gemBuyAddedCount = int(bought.size());
    return bought;
}
