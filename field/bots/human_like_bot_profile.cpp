/*
 * Rolls a complete opponent for one match from the player's win index, the arena and the config.
 * Generate runs the steps in a fixed order on one profile: first whether the opponent is meant to
 * win, then whether it pays, its style and its strength, and last its castle numbers, forge,
 * helpers and wheel. Later steps read the fields that earlier ones have filled, so the order can't
 * be changed freely. The rolled values and reasons stay in the profile beside the results. Streaks
 * and the previous match come from HumanLikeBotController, and a purchase boost replaces some of
 * the rolls with its own baseline.
 */
#include "field/bots/human_like_bot_profile.h"

#include <algorithm>
#include <cmath>

#include "core/game_settings.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_debug_logger.h"
#include "field/bots/human_like_castle_builder.h"
#include "field/bots/human_like_purchase_boost_tracker.h"
#include "field/castle/castle_maker.h"
#include "player/cards/deck_slots.h"
#include "player/catalogue/helper_item_so.h"
#include "player/catalogue/wheel_data.h"
#include "player/lessons/tutorial_controller.h"
#include "player/utilities/utilities_controller.h"

namespace Ravelok::HumanLikeBots {

namespace {

// A chance of 0 or less never comes true, so callers may pass the result of a formula without
// clamping it from below.
bool Happens(float chance) { return Random::Value() < chance; }

// Picks from the members from `from` up to but not including `to`. The range must not be empty.
const auto& AnyOf(const auto& list, size_t from, size_t to) { return list[size_t(Random::Range(int(from), int(to)))]; }

int PlayerForgeLevel() {
    auto utilities = UtilitiesController::Instance();
    return utilities ? utilities->reachedForgeLevel : 0;
}

}  // namespace

// Returns a new profile each time and leaves the stored statistics alone. A forced win index of 0
// or more replaces the stored one in every later step, and a negative one means that nothing is
// forced.
std::shared_ptr<HumanLikeBotProfile> HumanLikeBotProfile::Generate(float storedWinIndex, int arenaIndex,
                                                                   const HumanLikeBotConfigSO& config) {
    auto profile = std::make_shared<HumanLikeBotProfile>();
    profile->arenaIndex = arenaIndex;
    profile->winIndex = config.forceWinIndex >= 0 ? config.forceWinIndex : storedWinIndex;

    if (config.forceWinIndex >= 0)
        Log::Info(Format("[HumanLikeBot] Using forced winIndex: {0:F2}", config.forceWinIndex));

    auto tutorial = TutorialController::Instance();
    // Without a tutorial controller the index is 0, which counts as a tutorial match.
    profile->tutorialMatchIndex = tutorial ? tutorial->gameElementTutorialIndex : 0;
    profile->isTutorialMatch = profile->tutorialMatchIndex < 3;
    // The tutorial opponent skips all rolls below, so what BeTutorialOpponent doesn't set keeps
    // its default, such as the losing tier.
    if (profile->isTutorialMatch && config.forceTutorialLosingBot) {
        profile->BeTutorialOpponent();
        return profile;
    }

    // Set before ChooseStyle, which may take it away again.
    profile->canBotMove = true;
    // The tier comes first because payer chance, style, strength, forge, helpers and wheel all
    // depend on it.
    profile->ChooseTier(config);
    profile->ChoosePayer(config);
    profile->ChooseStyle(config);
    profile->ChooseStrength(config);
    if (profile->IsPayer())
        profile->premiumUnitCount =
            config.premiumUnitConfig.RollPremiumUnitCount(profile->legendaryRollValue, profile->legendaryRollResult);
    else
        profile->legendaryRollResult = "N/A (not payer)";
    profile->PreCalculateCastleStats(config);
    // Reads actualTotalBlocks, so it has to follow the castle numbers.
    profile->deckSize = GetDeckSizeForArena(*profile);
    // Helpers and the wheels of winning opponents are filtered by this forge level, so it must be
    // known before both.
    profile->CalculateBotForgeLevel();
    profile->CalculateHelperLevels();
    profile->CalculateBotWheel(config);
    profile->difficultyScore = profile->CalculateDifficultyScore();
    return profile;
}

// In the matches with index 0 and 1 the opponent stands still and brings one or two units. In the
// one with index 2 it moves and brings as many as the player's castle has slots open, or three if
// there is no castle yet.
void HumanLikeBotProfile::BeTutorialOpponent() {
    winIndex = 0;
    targetWinRate = 1;
    isTargetedWin = true;
    canBotMove = tutorialMatchIndex == 2;
    deckSize = tutorialMatchIndex + 1;
    auto castle = CastleMaker::Of(PlayingSide::Player);
    if (tutorialMatchIndex == 2 && castle)
        deckSize = DeckSlots::Load()->CountOpen(arenaIndex, castle->castleBlocksAmount);
}

// Settles the tier by the first rule that applies: a forced tier, then domination, then the
// guarantee after a loss, and only then the roll. Domination and the guarantee set no tier
// themselves, they rely on the default being Losing.
void HumanLikeBotProfile::ChooseTier(const HumanLikeBotConfigSO& config) {
    dominationRollValue = Random::Value();
    isDomination = config.winIndexConfig.RollDomination();
    auto boost = HumanLikePurchaseBoostTracker::Instance();
    // A forced tier switches the purchase boost off for this match, so that the forced strength
    // isn't mixed with the baseline.
    if (config.forceBotTier == ForceBotTier::None && boost && boost->BoostGamesRemaining() > 0) {
        isPurchaseBoostActive = true;
        purchaseBoostGamesRemaining = boost->BoostGamesRemaining();
    }
    if (auto controller = HumanLikeBotController::Instance()) {
        previousOpponentType = controller->GetPreviousOpponentType();
        previousGameWon = controller->GetPreviousGameWon();
    }

    if (config.forceBotTier != ForceBotTier::None) {
        tier = config.forceBotTier == ForceBotTier::ForceWinning ? BotTier::Winning : BotTier::Losing;
        isForcedBotTier = true;
    } else if (!isDomination && ShouldGuaranteeBotType(previousOpponentType, previousGameWon)) {
        isGuaranteedBotType = true;
    } else if (!isDomination) {
        RollAgainstWinRate();
    }
    // Seen from the player: an opponent that is meant to lose makes this a match to win.
    isTargetedWin = !IsWinning();
}

// Before the first match there is no previous opponent, and an empty optional equals no tier, so
// nothing is guaranteed then.
bool HumanLikeBotProfile::ShouldGuaranteeBotType(std::optional<BotTier> previousOpponentType, bool previousGameWon) {
    return previousOpponentType == BotTier::Losing && !previousGameWon;
}

// After three games in a row that went the same way, the next one tends to go the other.
void HumanLikeBotProfile::RollAgainstWinRate() {
    auto controller = HumanLikeBotController::Instance();
    baseTargetWinRate = controller ? controller->GetTargetWinRate(arenaIndex) : 0.5f;
    currentWinStreak = controller ? controller->GetWinStreak() : 0;
    currentLoseStreak = controller ? controller->GetLoseStreak() : 0;

    // 0.8 for a streak of three, 0.64 for four, 0.512 for five. It must only be used from three
    // on, as shorter streaks would give 1 or more.
    auto fading = [](int streak) { return std::pow(0.8f, float(streak - 2)); };
    // With a base of 0.5, four wins in a row give 0.64 * 0.5 = 0.32, and four losses give 0.5 +
    // 0.36 * 0.5 = 0.68. In arena 0 streaks change nothing.
    targetWinRate = baseTargetWinRate;
    if (arenaIndex >= 1 && currentWinStreak >= 3)
        targetWinRate = fading(currentWinStreak) * baseTargetWinRate;
    else if (arenaIndex >= 1 && currentLoseStreak >= 3)
        targetWinRate += (1 - fading(currentLoseStreak)) * (1 - baseTargetWinRate);
    streakAdjustment = targetWinRate - baseTargetWinRate;
    isStreakOverride = arenaIndex >= 1 && (currentWinStreak >= 3 || currentLoseStreak >= 3);
    // However long the player has been losing, a strong opponent stays possible. The adjustment
    // above is taken before this cap.
    if (isStreakOverride) targetWinRate = std::min(targetWinRate, 0.99f);

    winRateRollValue = Random::Value();
    // The rate is the player's chance to win, so a low roll brings the losing opponent.
    tier = winRateRollValue < targetWinRate ? BotTier::Losing : BotTier::Winning;
}

void HumanLikeBotProfile::ChoosePayer(const HumanLikeBotConfigSO& config) {
    // Rolled even when the type is forced, so the profile holds a value either way.
    payerRollValue = Random::Value();
    float chance = IsWinning() ? config.winningBotConfig.GetPayerChance(winIndex) : config.losingBotConfig.payerChance;
    bool pays = config.forcePayerType == ForcePayerType::None ? payerRollValue < chance
                                                              : config.forcePayerType == ForcePayerType::ForcePayer;
    payerType = pays ? BotPayerType::Payer : BotPayerType::F2P;
}

// Losing opponents are always killers and keep their ability to move. Only winning ones may go for
// the castle or stand still.
void HumanLikeBotProfile::ChooseStyle(const HumanLikeBotConfigSO& config) {
    using Strategy = UnitSelectionStrategy;
    // Both numbers are upper bounds for the same roll: 0.2 and 0.6 mean 20% highest priority, 40%
    // always different and 40% random.
    auto choose = [](float highest, float different) {
        float roll = Random::Value();
        return roll < highest     ? Strategy::HighestPriority
               : roll < different ? Strategy::AlwaysDifferent
                                  : Strategy::Random;
    };
    if (!IsWinning()) {
        winningBotStyle = WinningBotStyle::Killer;
        unitSelectionStrategy = choose(0.2f, 0.6f);
        return;
    }
    isCastleDestructionMode = Happens(config.aimConfig.GetDestructorChance(winIndex));
    winningBotStyle = isCastleDestructionMode ? WinningBotStyle::Destructor : WinningBotStyle::Killer;
    bool isNeverRandom = BotConfig::GetConfig()->winningBotsNeverUseRandomStrategy;
    // The bound of 2 is above any roll, so Random can't come up. Otherwise it keeps a share of
    // 20%.
    unitSelectionStrategy = isNeverRandom ? choose(0.5f, 2) : choose(0.4f, 0.8f);
    // The chance to stand still falls from 30% at a win index of 0 to 5% at 1.
    if (Happens(0.3f - 0.25f * Clamp01(winIndex))) canBotMove = false;
}

// Domination is asked before the tier, so its reduction replaces the values of the tier config
// altogether.
void HumanLikeBotProfile::ChooseStrength(const HumanLikeBotConfigSO& config) {
    auto takeFrom = [this](const BotTierConfig& source) {
        unitLevelOffset = source.GetUnitLevelOffset(winIndex);
        upgradeOffset = source.GetUpgradeOffset(winIndex);
        unitLevelMultiplier = source.GetUnitLevelMultiplier(winIndex);
        blockCountMultiplier = source.GetBlockCountMultiplier(winIndex);
        upgradeCountMultiplier = source.GetUpgradeCountMultiplier(winIndex);
    };
    auto setMultipliers = [this](float value) {
        unitLevelMultiplier = blockCountMultiplier = upgradeCountMultiplier = value;
    };

    if (isDomination) {
        // A reduction of 0.4 gives multipliers of 0.6, a unit level offset of -2 and an upgrade
        // offset of -1 (-1.2 rounded).
        float reduction = config.winIndexConfig.GetDominationLevelReduction(winIndex);
        setMultipliers(1 - reduction);
        unitLevelOffset = RoundToInt(-5 * reduction);
        upgradeOffset = RoundToInt(-3 * reduction);
    } else if (IsWinning()) {
        takeFrom(config.winningBotConfig);
        // Whoever rarely wins meets an equal rather than somebody stronger.
        bool isWeakPlayer = !IsPayer() && winIndex <= 0.5f;
        // The chance of an even match goes from 80% at a win index of 0 over 65% at 0.25 to 50% at
        // 0.5. Offsets of 0 and multipliers of 1 mean exactly the player's strength.
        if (isWeakPlayer && Happens(0.8f - 0.3f * Clamp01(2 * winIndex))) {
            unitLevelOffset = upgradeOffset = 0;
            setMultipliers(1);
            isMatchingPlayerStats = true;
            HumanLikeBotDebugLogger::Tell(
                "[HumanLikeBot] Low winIndex F2P winning bot ({0:F2}) - matching player stats for fairness", winIndex);
        }
    } else {
        takeFrom(config.losingBotConfig);
    }
}

// A first guess; the builder of the castle has the last word.
void HumanLikeBotProfile::PreCalculateCastleStats(const HumanLikeBotConfigSO& config) {
    int width = HumanLikeCastleBuilder::GetPlayerSpecialWidth(),
        blocks = HumanLikeCastleBuilder::GetPlayerTotalBlocks();
    // In the first two arenas an opponent that doesn't pay gets the player's own numbers, just as
    // the builder mirrors the player's castle there.
    if (arenaIndex <= 1 && !IsPayer()) {
        specialChunkCount = width;
        normalBlockCount = blocks - width;
        return;
    }

    const BotTierConfig& tierConfig =
        IsWinning() ? static_cast<const BotTierConfig&>(config.winningBotConfig) : config.losingBotConfig;
    int special = width;
    if (IsPayer() || IsWinning())
        special +=
            Happens(IsPayer() ? tierConfig.payerExtraSpecialChance : config.winningBotConfig.f2pExtraSpecialChance);
    // The three limits build on each other from wide to narrow, so their order matters. With 6
    // blocks a width of 5 becomes 4, as only 1 block would remain, then 3, as only 2 would, and
    // there it stays with 3 remaining.
    if (blocks - special <= 7 && special >= 5) special = 4;
    if (blocks - special <= 3 && special >= 4) special = 3;
    if (blocks - special <= 1 && special >= 3) special = 2;
    if (!IsPayer() && !IsWinning() && config.losingBotConfig.limitSpecialChunksToPlayer)
        special = std::min(special, width);
    if (auto boost = HumanLikePurchaseBoostTracker::Instance(); isPurchaseBoostActive && boost)
        special -= RoundToInt(boost->GetCurrentNerfFactor() * float(config.maxBoostCastleBlockNerf));

    specialChunkCount = std::clamp(special, 2, 6);
    // Only losing opponents are scaled here: a multiplier of 0.8 turns 10 blocks into 8, which
    // with 3 special ones leaves 5 normal ones.
    int total = IsWinning() ? blocks : RoundToInt(blockCountMultiplier * float(blocks));
    normalBlockCount = std::max(total, 4) - specialChunkCount;
    actualTotalBlocks = blocks;
}

// Rolls a distance from the player's forge level, or takes the level from the baseline while a
// purchase boost is active.
void HumanLikeBotProfile::CalculateBotForgeLevel() {
    // How far from the player's, and up to which roll.
    struct Step {
        float upTo;
        int difference;
    };
    // Indexed by tier and then by payer type, so the order of both enums matters. The bounds
    // within a row must rise, and each row ends with 2, which no roll reaches, so that a step is
    // always found.
    static const std::vector<Step> steps[2][2] = {{{{0.15f, -3}, {0.3f, -2}, {0.45f, -1}, {0.85f, 0}, {2, 1}},
                                                   {{0.1f, -2}, {0.25f, -1}, {0.65f, 0}, {0.85f, 1}, {2, 2}}},
                                                  {{{0.1f, -1}, {0.35f, 0}, {0.55f, 1}, {0.75f, 2}, {2, 3}},
                                                   {{0.2f, 0}, {0.4f, 1}, {0.55f, 2}, {0.7f, 3}, {0.85f, 4}, {2, 5}}}};

    int player = PlayerForgeLevel();
    auto boost = HumanLikePurchaseBoostTracker::Instance();
    if (isPurchaseBoostActive && boost) {
        botForgeLevel = boost->GetBoostInterpolatedBaseline(winIndex, IsWinning()).forgeLevel;
        forgeLevelDiff = botForgeLevel - player;
        return;
    }
    float roll = Random::Value();
    const auto& row = steps[int(tier)][int(payerType)];
    // The first bound above the roll wins. With 0.5, a losing opponent that doesn't pay gets 0,
    // and a winning one that pays gets 2.
    forgeLevelDiff = std::ranges::find_if(row, [=](const Step& step) { return roll < step.upTo; })->difference;
    // The level stops at 0, but forgeLevelDiff keeps the rolled value: for a player at level 1 and
    // a roll of -3 it stays -3.
    botForgeLevel = std::max(0, player + forgeLevelDiff);
}

// One for attack and one for defence, as far as its forge allows.
void HumanLikeBotProfile::CalculateHelperLevels() {
    auto utilities = UtilitiesController::Instance();
    if (!utilities) return;
    // One, two or three levels more than the player's, by the roll.
    auto more = [](float one, float two, float three) {
        // The bounds add up, and a bound of 0 rules its step out. So 0.5, 0.7 and 0 mean 50% for
        // one level, 20% for two and 30% for none.
        float roll = Random::Value();
        return roll < one ? 1 : roll < two ? 2 : roll < three ? 3 : 0;
    };
    auto ofStrong = [&] {
        return winIndex < 0.3f ? more(0.3f, 0, 0) : winIndex < 0.6f ? more(0.5f, 0.7f, 0) : more(0.7f, 0.9f, 0);
    };
    // Rolled once for both helpers, unlike the bonus of strong opponents, which is rolled for
    // each. The chance grows from 0 at a win index of 0.7 to 60% at 1.
    int ofWeak = !IsWinning() && winIndex > 0.7f && Happens((winIndex - 0.7f) * 2);

    // Takes the items by value because it strikes out the ones that the forge doesn't allow. If
    // none remain, the ID stays empty and the level 0, which means no helper.
    auto choose = [&](auto items, int playersLevel, std::string& id, int& level) {
        std::erase_if(items, [this](auto& item) { return item->unlocksAtForgeLevel > botForgeLevel; });
        if (items.empty()) return;
        id = AnyOf(items, 0, items.size())->ID;
        level = playersLevel + (IsWinning() ? ofStrong() : ofWeak) + (IsPayer() ? more(0.3f, 0.5f, 0.6f) : 0);
        // Whoever has a helper has it at level 1 at least, even if the player's own level is 0.
        level = std::clamp(level, 1, utilities->GetHelperItemMaxLevel());
    };
    choose(utilities->GetOffensiveHelperItemsData(), utilities->GetEquippedOffensiveLevel(), offensiveHelperId,
           offensiveHelperLevel);
    choose(utilities->GetDefensiveHelperItemData(), utilities->GetEquippedDefensiveLevel(), defensiveHelperId,
           defensiveHelperLevel);
}

// Gathers the wheels that the opponent may have, then picks one and its level. Without utilities
// or wheels the ID stays empty.
void HumanLikeBotProfile::CalculateBotWheel(const HumanLikeBotConfigSO& config) {
    auto utilities = UtilitiesController::Instance();
    if (!utilities || utilities->GetWheelsData().empty()) return;
    const auto& all = utilities->GetWheelsData();
    auto isUnlocked = [&](auto& wheel) {
        auto saved = utilities->GetWheelSaveData(*wheel);
        return saved && saved->unlocked;
    };

    std::vector<UtilitiesController::Wheel> wheels;
    if (IsWinning()) {
        // Counts how many wheels the player has unlocked, not which ones. With 3 unlocked and 2
        // ahead, the first five of the list come into question, as far as the opponent's forge
        // allows.
        auto owned = std::ranges::count_if(all, isUnlocked);
        size_t within =
            std::min(all.size(), size_t(owned + config.wheelSelectionConfig.GetWinningBotWheelsAhead(winIndex)));
        for (size_t i = 0; i < within; ++i)
            if (all[i]->unlocksAtForgeLevel <= botForgeLevel) wheels.push_back(all[i]);
    } else {
        const bool hasAll = !config.wheelSelectionConfig.losingBotsUsePlayerWheelsOnly;
        std::ranges::copy_if(all, std::back_inserter(wheels), [&](auto& wheel) { return hasAll || isUnlocked(wheel); });
    }
    // Nothing fits, so it takes the first wheel of the catalogue at the lowest level.
    if (wheels.empty()) {
        botWheelId = all.front()->ID;
        return;
    }

    // Splits the candidates in list order: of five, the first two are the poor ones and the last
    // three the good ones. A single candidate has no halves, so both preferences are dropped then.
    size_t half = wheels.size() / 2;
    if (IsWinning()) {
        bool isGood = Happens(config.wheelSelectionConfig.winningBotHighTierWheelChance) && half > 0;
        botWheelId = AnyOf(wheels, isGood ? half : 0, wheels.size())->ID;
        int level = utilities->GetEquippedWheelLevel() +
                    config.wheelSelectionConfig.GetWinningBotLevelBonus(winIndex, IsPayer());
        // Wheel levels count from 0, so the highest is one below the number of levels.
        botWheelLevel = std::clamp(level, 0, utilities->GetWheelMaxLevel() - 1);
    } else {
        bool isPoor = Happens(config.wheelSelectionConfig.losingBotLowTierWheelChance) && half > 0;
        // The player's own wheel is the usual choice, but it may be missing from the candidates,
        // and then any of them will do.
        auto own = std::ranges::find(wheels, utilities->GetEquippedWheelId(), [](auto& wheel) { return wheel->ID; });
        if (isPoor)
            botWheelId = AnyOf(wheels, 0, half)->ID;
        else
            botWheelId = (own != wheels.end() ? *own : AnyOf(wheels, 0, wheels.size()))->ID;
        botWheelLevel = winIndex > 0.7f && Happens(0.3f) ? 1 : 0;
    }
}

// A rough value from 0 to 1. A winning payer at a win index of 0.8 gets 0.4 + 0.2 + 0.2 = 0.8, and
// a dominated opponent that doesn't pay gets 0 at a win index of 0, as -0.05 is clamped.
float HumanLikeBotProfile::CalculateDifficultyScore() const {
    return Clamp01((IsWinning() ? 0.4f : 0.1f) + (IsPayer() ? 0.2f : 0) - (isDomination ? 0.15f : 0) +
                   0.25f * winIndex);
}

}  // namespace Ravelok::HumanLikeBots
