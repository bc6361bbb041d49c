#include "field/bots/human_like_bot_config_so.h"

#include <algorithm>
#include <cmath>

#include "engine/base/enum_names.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/math/angle.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_manager.h"

namespace Ravelok::HumanLikeBots {

namespace {

// Around the value for this win index, but never beyond its two ends.
int NoisyOffset(int atZero, int atOne, float winIndex) {
    float angle = 2 * Pi * Random::Value(), size = std::sqrt(-2 * std::log(std::max(Random::Value(), 1e-6f)));
    float noise = 0.3f * float(std::abs(atOne - atZero)) * size * std::cos(angle);
    const auto [low, high] = std::minmax({float(atZero), float(atOne)});
    return RoundToInt(std::clamp(Lerp(float(atZero), float(atOne), winIndex) + noise, low, high));
}

float Multiplier(float under, float over, float winIndex) { return Lerp(1 - under, 1 + over, winIndex); }

char Lower(char letter) { return char(std::tolower(static_cast<unsigned char>(letter))); }

}  // namespace

int BotTierConfig::GetUnitLevelOffset(float winIndex) const {
    return NoisyOffset(unitLevelOffsetAtWinIndex0, unitLevelOffsetAtWinIndex1, winIndex);
}
int BotTierConfig::GetUpgradeOffset(float winIndex) const {
    return NoisyOffset(upgradeOffsetAtWinIndex0, upgradeOffsetAtWinIndex1, winIndex);
}
float BotTierConfig::GetUnitLevelMultiplier(float winIndex) const {
    return Multiplier(maxUnitUnderpowerPercent, maxUnitOverpowerPercent, winIndex);
}
float BotTierConfig::GetBlockCountMultiplier(float winIndex) const {
    return Multiplier(maxBlockUnderpowerPercent, maxBlockOverpowerPercent, winIndex);
}
float BotTierConfig::GetUpgradeCountMultiplier(float winIndex) const {
    return Multiplier(maxUpgradeUnderpowerPercent, maxUpgradeOverpowerPercent, winIndex);
}

float WinningBotConfigSO::GetPayerChance(float winIndex) const {
    return Lerp(payerChanceAtLowWinIndex, payerChanceAtHighWinIndex, Remap(winIndex, payerChanceThreshold, 1, 0, 1));
}

float AimConfigSO::GetDestructorChance(float winIndex) const {
    return Lerp(destructorChanceAtZero, destructorChanceAtOne, winIndex);
}
float AimConfigSO::GetLosingBotPowerupChance(float winIndex) const {
    return Lerp(losingBotPowerupChanceAtZero, losingBotPowerupChanceAtOne, winIndex);
}

float AimConfigSO::GetArenaOffsetMultiplier(int arena, bool isWinningBot) const {
    for (const ArenaAimOffsetRange& range : arenaOffsetRanges)
        if (range.minArena <= arena && (range.maxArena < 0 || arena <= range.maxArena))
            return isWinningBot ? range.winningBotMultiplier : range.losingBotMultiplier;
    return 1;
}

float AimConfigSO::CalculateFinalOffset(bool isWinningBot, float winIndex, int arena, float castleDistance) const {
    float far = minCastleDistance == maxCastleDistance
                    ? 0
                    : Clamp01(Remap(castleDistance, minCastleDistance, maxCastleDistance, 0, 1));
    float skill = isWinningBot ? 1 - 0.5f * Clamp01(winIndex) : 1.5f - 0.7f * Clamp01(winIndex);
    float offset = skill * (isWinningBot ? winningBotBaseOffset : losingBotBaseOffset) *
                   GetArenaOffsetMultiplier(arena, isWinningBot) *
                   (1 + far * (isWinningBot ? distanceImpactWinningBot : distanceImpactLosingBot));
    return std::min(offset, maxAllowedOffset);
}

int PremiumUnitConfigSO::RollPremiumUnitCount(float& rollValue, std::string& rollResult) const {
    rollValue = Random::Value();
    const float chances[] = {fourPremiumChance, threePremiumChance, twoPremiumChance, onePremiumChance};
    float bound = 0;
    int count = 4;
    for (float chance : chances) {
        bound += chance;
        if (rollValue < bound) break;
        --count;
    }
    rollResult = Format(count ? "{0:F3} < {1:F2} = {2} {3}" : "{0:F3} >= {1:F2} = {2} {3}", rollValue, bound, count,
                        count == 1 ? "legendary" : "legendaries");
    return count;
}

float WinIndexConfigSO::ApplyWinVsWinningBot(float winIndex, bool isPayer) const {
    float rise = isPayer ? Random::Range(winVsWinningPayerMin, winVsWinningPayerMax)
                         : Random::Range(winVsWinningF2PMin, winVsWinningF2PMax);
    return std::clamp(winIndex + rise, minWinIndex, maxWinIndex);
}
float WinIndexConfigSO::ApplyLoseVsLosingBot(float winIndex, bool isPayer) const {
    float share = isPayer ? Random::Range(loseVsLosingPayerMultMin, loseVsLosingPayerMultMax)
                          : Random::Range(loseVsLosingF2PMultMin, loseVsLosingF2PMultMax);
    return std::clamp(winIndex * share, minWinIndex, maxWinIndex);
}
float WinIndexConfigSO::GetDominationLevelReduction(float winIndex) const {
    return Lerp(dominationLevelReductionAtZero, dominationLevelReductionAtOne, winIndex);
}
bool WinIndexConfigSO::RollDomination() const { return Random::Value() < dominationChance; }

int CastleConfigSO::GetMaxBlocksForSpecialWidth(int width) const {
    constexpr int columnHeights[] = {3, 4, 5, 4, 3};
    int first = (5 - width) / 2, blocks = width > 4 ? 2 : 0;  // wide castles have balconies
    for (int column = std::max(first, 0); column < std::min(first + width, 5); ++column)
        blocks += columnHeights[column];
    return blocks;
}

int CastleConfigSO::GetMaxUpgradeTier() const { return CastleBuildElements::Levels(); }

CastleBuildCategory CastleConfigSO::SelectCategory(int playerSpecialCount, int playerNormalCount) const {
    bool canBeWider = playerSpecialCount <= 4, canBeTaller = playerSpecialCount >= 4;
    switch (forceCastleCategory) {
        case ForceCastleCategory::None:
            break;
        case ForceCastleCategory::Wider:
            return canBeWider ? CastleBuildCategory::Wider : CastleBuildCategory::Match;
        case ForceCastleCategory::Taller:
            return canBeTaller ? CastleBuildCategory::Taller : CastleBuildCategory::Match;
        case ForceCastleCategory::Smaller:
            return canBeTaller ? CastleBuildCategory::Smaller : CastleBuildCategory::Match;
        case ForceCastleCategory::Match:
            return CastleBuildCategory::Match;
    }

    // The flatter the player's castle, the more often the other one is taller.
    float flatness = playerNormalCount > 0 ? float(playerSpecialCount) / float(playerNormalCount) : 1;
    float match = matchCategoryBaseChance, wider = canBeWider ? widerCategoryBaseChance : 0;
    float taller = canBeTaller ? tallerCategoryBaseChance * (flatness * horizontalRatioInfluence + 1) : 0;
    float total = match + wider + taller;
    if (total <= 0) return CastleBuildCategory::Match;
    float roll = Random::Value();
    auto category = CastleBuildCategory::Match;
    if (roll * total >= match + wider)
        category = Random::Value() < tallerToSmallerChance ? CastleBuildCategory::Smaller : CastleBuildCategory::Taller;
    else if (roll * total >= match)
        category = CastleBuildCategory::Wider;

    Log::Info(
        Format("[HumanLikeBot] Castle Category Selection: "
               "Match={0:P0}, Wider={1:P0}, Taller={2:P0}, Smaller={3:P0} | Roll={4:F2} → {5}{6}{7}",
               match / total, wider / total, taller / total * (1 - tallerToSmallerChance),
               taller / total * tallerToSmallerChance, roll, NameOf(category), canBeWider ? "" : " (Wider unavailable)",
               canBeTaller ? "" : " (Taller/Smaller unavailable)"));
    return category;
}

int CastleConfigSO::CalculateUpgradeCompensation(int playerSpecialCount, int playerNormalCount, int playerTotalUpgrades,
                                                 int botSpecialCount, int botNormalCount) const {
    int total = playerSpecialCount + playerNormalCount, missing = total - botSpecialCount - botNormalCount;
    if (total <= 0 || missing <= 0) return 0;
    return std::max(0, RoundToInt(float(playerTotalUpgrades) / float(total) * float(missing)));
}

bool CastleConfigSO::IsCategoryValid(CastleBuildCategory category, int playerSpecialCount, int playerNormalCount,
                                     int playerTotalUpgrades) const {
    int width = playerSpecialCount, normal = playerNormalCount;
    if (category != CastleBuildCategory::Match) {
        width += category == CastleBuildCategory::Wider ? 1 : -1;
        normal = GetMaxBlocksForSpecialWidth(width) - width;
    }
    if (category == CastleBuildCategory::Smaller)
        normal = std::max(1, normal - RoundToInt(smallerBlockReductionPercent * float(playerNormalCount)));
    return GetMaxBlocksForSpecialWidth(width) * GetMaxUpgradeTier() >=
           CalculateUpgradeCompensation(playerSpecialCount, playerNormalCount, playerTotalUpgrades, width, normal);
}

const SpecialUnitBehavior* SpecialUnitConfigSO::GetBehavior(const std::string& unitId) const {
    auto isSame = [&](const SpecialUnitBehavior& unit) {
        return std::ranges::equal(unit.unitId, unitId, {}, Lower, Lower);
    };
    auto found = std::ranges::find_if(specialUnits, isSame);
    return unitId.empty() || found == specialUnits.end() ? nullptr : &*found;
}

bool SpecialUnitConfigSO::ShouldSkipUnit(const std::string& unitId, float castleDamagePercent, int currentRound) const {
    auto unit = GetBehavior(unitId);
    return unit && (castleDamagePercent < unit->minCastleDamagePercent || currentRound < unit->minRoundsBeforeUse);
}

Vec3 SpecialUnitConfigSO::AdjustTargetForUnit(const std::string& unitId, Vec3 target, Vec3 castleCenter,
                                              CastleManager* castle) const {
    auto unit = GetBehavior(unitId);
    if (!unit) return target;
    if (unit->shootOverTheCastle && castle) {
        Vec2 height = castle->GetMinMaxY();
        return {castle->GetMinMaxX().x - Random::Range(2.f, 4.f), (height.x + height.y) / 2, target.z};
    }
    if (unit->targetDepthOffset > 0)
        target.x += target.x < castleCenter.x ? unit->targetDepthOffset : -unit->targetDepthOffset;
    if (unit->forcedTargetY >= 0) target.y = unit->forcedTargetY;
    return target;
}

bool SpecialUnitConfigSO::UsesHighArc(const std::string& unitId) const {
    auto unit = GetBehavior(unitId);
    return unit && unit->forceHighArc;
}
bool SpecialUnitConfigSO::RequiresManualTrigger(const std::string& unitId) const {
    auto unit = GetBehavior(unitId);
    return unit && unit->requiresManualTrigger;
}
float SpecialUnitConfigSO::GetPowerMultiplier(const std::string& unitId) const {
    auto unit = GetBehavior(unitId);
    return unit ? unit->powerMultiplier : 1;
}
float SpecialUnitConfigSO::GetManualTriggerDelay(const std::string& unitId) const {
    auto unit = GetBehavior(unitId);
    return unit ? unit->manualTriggerDelay : 0.5f;
}

int WheelSelectionConfigSO::GetWinningBotWheelsAhead(float winIndex) const {
    return RoundToInt(Lerp(float(winningBotWheelsAheadAtZero), float(winningBotWheelsAheadAtOne), winIndex));
}
int WheelSelectionConfigSO::GetWinningBotLevelBonus(float winIndex, bool isPayer) const {
    int bonus = RoundToInt(Lerp(float(winningBotLevelBonusAtZero), float(winningBotLevelBonusAtOne), winIndex));
    return isPayer ? bonus + Random::Range(0, winningPayerBotExtraLevelBonus + 1) : bonus;
}

float TargetWinRateConfig::GetTargetWinRate(int arenaIndex) const {
    const float rates[] = {arena1WinRate, arena2WinRate, arena3WinRate, arena4WinRate, arena5WinRate,
                           arena6WinRate, arena7WinRate, arena8WinRate, arena9WinRate};
    return arenaIndex >= 0 && arenaIndex < int(std::size(rates)) ? rates[arenaIndex] : arena10PlusWinRate;
}

}  // namespace Ravelok::HumanLikeBots
