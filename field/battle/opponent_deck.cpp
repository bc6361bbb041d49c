// Which units the opponent brings along, and how strong they are.
#include <algorithm>

#include "core/game_settings.h"
#include "engine/data/assets.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/battle/roster/units_controller.h"
#include "field/bots/bot_unit_buying_ab.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_castle_builder.h"
#include "field/bots/human_like_unit_deck_builder.h"
#include "field/castle/castle_maker.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/bot_controller.h"
#include "player/career/special_offer_wins_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/math_utility.h"

using namespace Ravelok::HumanLikeBots;

namespace {

// Null sends the callers down the classic path. It comes from the setting being off, a missing
// controller or a controller without a profile.
std::shared_ptr<HumanLikeBotProfile> CurrentProfile() {
    auto bots = HumanLikeBotController::Instance();
    return Ravelok::BotConfig::GetConfig()->humanLikeBots && bots ? bots->currentProfile : nullptr;
}

// The Crow counts as an ordinary unit whatever its rarity, so it may be a candidate for the
// classic deck and never enters the pool of MixInLegends.
bool IsLegend(const UnitData& unit) {
    return unit.rarityDesign->rarityType == RarityType::Legendary && unit.cardID != "Crow";
}

bool MayBotTake(const UnitData& unit) {
    return !unit.botSelectOnlyIfOwned || UnitsController::IsUnitOwnedByPlayer(unit.cardID);
}

}  // namespace

bool UnitsController::IsUnitOwnedByPlayer(const std::string& cardID) {
    auto cards = CardController::Instance();
    auto card = cards ? cards->GetUnitCardData(cardID) : nullptr;
    return card && card->isUnlocked;
}

void UnitsController::DetermineEnemyUnitsToSpawn() {
    // A deck that is forced by ids ends the work here, before the cut to the castle's room below.
    // If none of its ids can be used, the other ways are tried in turn.
    if (!overrideEnemyBotUnitIds.empty() && TryApplyEnemyDeckOverride()) return;
    if (!TakeHumanLikeDeck()) TakeClassicDeck();
    // Nobody is announced who finds no room in the castle.
    const auto room = size_t(CastleMaker::MostEnemies());
    if (determinedOpponentUnits.size() > room) determinedOpponentUnits.resize(room);
    if (enemyUnitsToSpawn.size() > room) enemyUnitsToSpawn.resize(room);
}

bool UnitsController::TryApplyEnemyDeckOverride() {
    Deck deck;
    for (const std::string& id : overrideEnemyBotUnitIds)
        if (auto unit = UnitsHolder::Instance()->GetUnitDataById(id); unit && MayBotTake(*unit)) deck.push_back(unit);
    // No member has been changed up to here, so the caller can still build another deck.
    if (deck.empty()) return false;

    enemyUnitsToSpawn = deck;
    enemyIndex = 0;
    auto profile = CurrentProfile();
    if (!profile) {
        DealCards(deck, int(deck.size()));
        return true;
    }
    // The profile is rewritten to match the forced deck before levels are assigned from it. The
    // cards below read ids and levels by the same index, so there has to be a level for each id.
    profile->unitIds.clear();
    for (auto& unit : deck) profile->unitIds.push_back(unit->cardID);
    profile->deckSize = int(deck.size());
    profile->availableUnitIds = profile->unitIds;
    profile->unitLevels = HumanLikeUnitLevelAssigner::AssignLevels(*profile, profile->unitIds);
    determinedOpponentUnits.clear();
    for (size_t i = 0; i < deck.size(); ++i)
        determinedOpponentUnits.push_back(std::make_shared<CardData>(profile->unitIds[i], profile->unitLevels[i]));
    HumanLikeBotController::Instance()->LogCurrentProfile();
    return true;
}

bool UnitsController::TakeHumanLikeDeck() {
    auto profile = CurrentProfile();
    if (!profile) return false;
    // A tutorial match keeps the grid, block count and deck size its profile came with. Elsewhere
    // a grid is built only if there is none yet.
    if (!profile->isTutorialMatch) {
        if (profile->castleGrid.empty()) HumanLikeCastleBuilder::BuildCastle(*profile);
        profile->actualTotalBlocks = HumanLikeCastleBuilder::CountBlocksInGrid(profile->castleGrid);
        profile->deckSize = HumanLikeBotProfile::GetDeckSizeForArena(*profile);
    }
    determinedOpponentUnits = HumanLikeUnitDeckBuilder::BuildDeck(*profile);
    enemyUnitsToSpawn.clear();
    for (auto& card : determinedOpponentUnits)
        if (auto unit = UnitsHolder::Instance()->GetUnitDataById(card->cardID)) enemyUnitsToSpawn.push_back(unit);
    enemyIndex = 0;
    HumanLikeBotController::Instance()->LogCurrentProfile();
    return true;
}

// From the player's own units: by chance, by what they are worth, or by something between.
void UnitsController::TakeClassicDeck() {
    struct Candidate {
        Ref<UnitData> unit;
        float score, tieBreaker;
    };
    float byWeight = Clamp01(BotController::Instance()->chooseWeightedUnitsFactor);
    std::vector<Candidate> candidates;
    for (auto& card : CardController::Instance()->GetUnlockedCards()) {
        auto unit = UnitsHolder::Instance()->GetUnitDataById(card->cardID);
        // The player's own legends are left out here; MixInLegends draws on a pool of its own.
        if (!unit || IsLegend(*unit)) continue;
        float chance = Random::Value(), tieBreaker = Random::Value();
        // At factor 0 chance alone decides, at 1 the weight alone. A chance of 0.4, a weight of 8
        // and a factor of 0.5 give 0.4 + (0.8 - 0.4) * 0.5 = 0.6. Equal weights tie at factor 1,
        // and the random tieBreaker then orders them.
        candidates.push_back({unit, LerpUnclamped(chance, float(unit->priorityWeight) / 10, byWeight), tieBreaker});
    }
    std::stable_sort(candidates.begin(), candidates.end(), [](const Candidate& a, const Candidate& b) {
        return std::pair(a.score, a.tieBreaker) > std::pair(b.score, b.tieBreaker);
    });
    Deck deck;
    for (auto& candidate : candidates) deck.push_back(candidate.unit);

    if (CurrentArena() > 1) MixInLegends(deck);
    // Comes before the deck is copied and dealt, so its changes reach both lists.
    BotUnitBuyingAB::TryApplyToRegularBotDeck(deck);
    enemyUnitsToSpawn = deck;
    enemyIndex = 0;
    DealCards(deck, CastleMaker::MostEnemies());
}

// Strong opponents now and then have a unit that the player can only dream of.
void UnitsController::MixInLegends(Deck& deck) const {
    Deck pool;
    // Goes through unitsCards without asking whether a card is unlocked; only units marked
    // botSelectOnlyIfOwned need the player to have them.
    for (auto& card : CardController::Instance()->unitsCards)
        if (auto unit = UnitsHolder::Instance()->GetUnitDataById(card->cardID);
            unit && IsLegend(*unit) && MayBotTake(*unit))
            pool.push_back(unit);
    MathUtility::Shuffle(pool);
    float strength = float(std::clamp(WinLoseController::Instance()->currentBotIndex, 0, 10)) / 10;
    for (auto& unit : deck) {
        if (pool.empty()) return;
        // The chance for each place grows with the bot's index: none at index 0, 3.25 percent at
        // 5, 6.5 percent from 10 on.
        if (Random::Value() >= strength * 0.065f) continue;
        unit = pool.front();
        // A drawn legend leaves the pool, so one entry can't fill two places.
        pool.erase(pool.begin());
    }
}

void UnitsController::DealCards(const Deck& deck, int count) {
    auto tutorial = TutorialController::Instance();
    determinedOpponentUnits.clear();
    for (int i = 0; i < std::min(count, int(deck.size())); ++i) {
        auto card = std::make_shared<CardData>(deck[size_t(i)]->cardID, DetermineOpponentUnitLevel());
        bool isPastFirstFights = tutorial && tutorial->gameElementTutorialIndex >= StagedBattle::Driving;
        // From that stage of the lessons on, a Wrecker is dealt at level 1 at least, however low
        // the roll was.
        if (isPastFirstFights && card->cardID == "Wrecker") card->level = std::max(card->level, 1);
        determinedOpponentUnits.push_back(card);
    }
}

int UnitsController::DetermineOpponentUnitLevel() const {
    auto bot = BotController::Instance();
    float level = WinLoseController::Instance()->GetAveragePlayerLevel();
    level += Random::Range(bot->botLevelRandomness.x, bot->botLevelRandomness.y);
    // An active offer weakens the opponent: a factor of 0.5 takes off 3.5 levels, a factor of 1
    // takes 5.
    if (auto boost = SpecialOfferWinsController::Instance(); boost && boost->factor > 0)
        level -= Remap(boost->factor, 0, 1, 2, 5);
    level += bot->botLevelIncrease;
    // An average of 4, a roll of 0.5, 3.5 off for the offer and an increase of 1 give level 2. A
    // sum below 0 ends as level 0.
    return std::clamp(RoundToInt(std::max(level, 0.f)), 0, 99);
}
