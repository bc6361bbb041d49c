/*
 * Keeps a log of battles against bots, grouped by arena, and stores it as readable JSON.
 * RecordBattle copies a bot's profile into an entry, adds it to its arena and rewrites the file.
 * The log sits in one shared optional that Data fills from the file on first use. The derived sums
 * are made only in GetJsonData, which calls SumUp on each arena before it writes the text.
 */
#include "field/bots/arena_logs_manager.h"

#include <algorithm>
#include <array>

#include "engine/base/device_clock.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"
#include "engine/math/numbers.h"
#include "field/bots/human_like_bot_profile.h"

namespace Ravelok::HumanLikeBots {

namespace {

const char* NameOf(BotTier tier) { return tier == BotTier::Winning ? "Winning" : "Losing"; }
const char* NameOf(BotPayerType type) { return type == BotPayerType::Payer ? "Payer" : "F2P"; }
const char* NameOf(WinningBotStyle style) { return style == WinningBotStyle::Killer ? "Killer" : "Destructor"; }
const char* NameOf(UnitSelectionStrategy strategy) {
    // Indexed by the enum's value, so the names must stay in the enum's order and a new strategy
    // needs its name here.
    return std::array{"HighestPriority", "AlwaysDifferent", "Random"}[size_t(strategy)];
}

// The first cause that holds gives the text, so a forced tier is reported as forced even while a
// purchase boost is active.
std::string WhyThisTier(const HumanLikeBotProfile& profile) {
    if (profile.isForcedBotTier) return "Forced via debug config";
    if (profile.isGuaranteedBotType)
        return Format("Guaranteed after {0} vs {1}", profile.previousGameWon ? "win" : "loss",
                      NameOf(profile.previousOpponentType.value_or(BotTier::Losing)));
    if (profile.isPurchaseBoostActive)
        return Format("Purchase boost ({0} games left)", profile.purchaseBoostGamesRemaining);
    if (!profile.isStreakOverride)
        return Format("WR roll: {0:F2} vs target {1:P0}", profile.winRateRollValue, profile.targetWinRate);
    // A win streak counts from 3 on; with fewer wins the override is put down to losses. With 4
    // wins, a base of 0.5 and a target of 0.3, the text names a win streak of 4 and a fall from 50
    // to 30 percent.
    bool hasWon = profile.currentWinStreak >= 3;
    return Format("{0} streak {1}: {2:P0} → {3:P0}", hasWon ? "Win" : "Lose",
                  hasWon ? profile.currentWinStreak : profile.currentLoseStreak, profile.baseTargetWinRate,
                  profile.targetWinRate);
}

// Leaves battleIndex and playerWon at their defaults, since the profile doesn't hold them;
// RecordBattle sets both afterwards.
BattleLogEntry Describe(const HumanLikeBotProfile& p) {
    BattleLogEntry entry;
    entry.arenaIndex = p.arenaIndex;
    entry.timestamp = DeviceClock::Now().Text("yyyy-MM-dd HH:mm:ss");
    entry.botTier = NameOf(p.tier);
    entry.payerType = NameOf(p.payerType);
    entry.winIndex = p.winIndex;
    entry.isGuaranteed = p.isGuaranteedBotType;
    entry.isForcedTier = p.isForcedBotTier;
    entry.selectionReason = WhyThisTier(p);
    entry.targetWinRate = p.targetWinRate;
    entry.winRateRoll = p.winRateRollValue;
    entry.isStreakOverride = p.isStreakOverride;
    entry.winStreak = p.currentWinStreak;
    entry.loseStreak = p.currentLoseStreak;
    entry.baseTargetWinRate = p.baseTargetWinRate;
    entry.streakAdjustment = p.streakAdjustment;
    entry.isDomination = p.isDomination;
    entry.isTutorialMatch = p.isTutorialMatch;
    entry.tutorialMatchIndex = p.tutorialMatchIndex;
    entry.isPurchaseBoostActive = p.isPurchaseBoostActive;
    entry.purchaseBoostGamesRemaining = p.purchaseBoostGamesRemaining;
    entry.previousOpponentType = p.previousOpponentType ? NameOf(*p.previousOpponentType) : "None";
    entry.previousGameWon = p.previousGameWon;
    entry.winningBotStyle = NameOf(p.winningBotStyle);
    entry.deckSize = p.deckSize;
    entry.botAvgUnitLevel = p.botAvgUnitLevel;
    entry.botAvgCastleUpgrade = p.botAvgCastleUpgrade;
    entry.specialChunkCount = p.specialChunkCount;
    entry.normalBlockCount = p.normalBlockCount;
    entry.premiumUnitCount = p.premiumUnitCount;
    entry.payerLegendaryCount = p.payerLegendaryCount;
    entry.legendaryRollValue = p.legendaryRollValue;
    entry.legendaryRollResult = p.legendaryRollResult;
    entry.unitLevelMultiplier = p.unitLevelMultiplier;
    entry.blockCountMultiplier = p.blockCountMultiplier;
    entry.upgradeCountMultiplier = p.upgradeCountMultiplier;
    entry.offensiveHelperLevel = p.offensiveHelperLevel;
    entry.defensiveHelperLevel = p.defensiveHelperLevel;
    entry.offensiveHelperId = p.offensiveHelperId;
    entry.defensiveHelperId = p.defensiveHelperId;
    entry.botForgeLevel = p.botForgeLevel;
    entry.payerRollValue = p.payerRollValue;
    entry.dominationRollValue = p.dominationRollValue;
    entry.difficultyScore = p.difficultyScore;
    entry.canBotMove = p.canBotMove;
    entry.unitSelectionStrategy = NameOf(p.unitSelectionStrategy);
    // The leading colons reach the NameOf of the global namespace, which the overloads above hide
    // from plain lookup.
    entry.castleBuildCategory = ::NameOf(p.castleBuildCategory);
    return entry;
}

// Each member on a line of its own, for people to read.
std::string Pretty(const Json& json, const std::string& margin = "\n") {
    // The margin carries the line break as well as the spaces, so going one level deeper only
    // means adding four spaces to it.
    const std::string inner = margin + "    ";
    std::string text;
    // The comma goes before every item but the first, so none trails at the end.
    auto add = [&](const std::string& item) { text += (text.empty() ? "" : ",") + inner + item; };
    if (json.Is<Json::Array>()) {
        for (const Json& item : json.As<Json::Array>()) add(Pretty(item, inner));
        return text.empty() ? "[]" : "[" + text + margin + "]";
    }
    if (json.Is<Json::Object>()) {
        // Names pass through Json too, so they are written the same way as string values.
        for (const auto& [name, item] : json.As<Json::Object>()) add(Json(name).Text() + ": " + Pretty(item, inner));
        return text.empty() ? "{}" : "{" + text + margin + "}";
    }
    return json.Text();
}

}  // namespace

// Works everything out anew from wins, losses, the target and the battles, so calling it again
// without a new battle changes nothing.
void ArenaStats::SumUp() {
    totalGames = TotalGames();
    actualWinRate = WinRate();
    // Above zero when the player wins more than intended: 7 wins in 10 games against a target of
    // 0.6 give about 0.1.
    winRateDelta = actualWinRate - targetWinRate;
    auto count = [this](bool isLosing, bool hasWon) {
        return int(std::ranges::count_if(battles, [=](const BattleLogEntry& battle) {
            // Any tier text other than the Losing name counts as Winning, so each battle falls
            // into exactly one of the four counts.
            return (battle.botTier == NameOf(BotTier::Losing)) == isLosing && battle.playerWon == hasWon;
        }));
    };
    winsVsLosingBot = count(true, true);
    lossesVsLosingBot = count(true, false);
    winsVsWinningBot = count(false, true);
    lossesVsWinningBot = count(false, false);
    actualLosingBots = winsVsLosingBot + lossesVsLosingBot;
    actualWinningBots = winsVsWinningBot + lossesVsWinningBot;
    // The target win rate is taken as the share of Losing bots: 0.6 over 10 games expects 6 of
    // them. The Winning ones are the remainder, so that rounding can't make the two miss the
    // total.
    expectedLosingBots = RoundToInt(targetWinRate * float(totalGames));
    expectedWinningBots = totalGames - expectedLosingBots;
}

std::filesystem::path ArenaLogsManager::FilePath() { return Paths::UserData() / "arena_logs_debug.json"; }

ArenaLogsDataContainer& ArenaLogsManager::Data() {
    if (!*data) Load();
    return **data;
}

void ArenaLogsManager::Load() {
    // Defaults go in first, so a file that can't be read or parsed leaves an empty log with
    // recording off. Data then finds the optional filled and doesn't try the file again.
    data->emplace();
    try {
        if (auto text = ReadFile(FilePath())) *data = FromText<ArenaLogsDataContainer>(*text);
    } catch (const std::exception& error) {
        Log::Warning(std::string("[ArenaLogs] Failed to load: ") + error.what());
    }
}

// Writes the whole log each time. After a failure the data is still in memory, so a later save
// includes it.
void ArenaLogsManager::Save() {
    try {
        WriteFile(FilePath(), Pretty(ToJson(Data())));
    } catch (const std::exception& error) {
        Log::Warning(std::string("[ArenaLogs] Failed to save: ") + error.what());
    }
}

void ArenaLogsManager::RecordBattle(const HumanLikeBotProfile* profile, bool playerWon) {
    if (!profile || !RecordingEnabled()) return;
    auto& all = Data().arenaStats;
    // The arenas are sorted by arenaIndex, and the search relies on it, also for a file edited by
    // hand. With arenas 1 and 4 stored, arena 3 is inserted before 4.
    auto stats = std::ranges::lower_bound(all, profile->arenaIndex, {}, &ArenaStats::arenaIndex);
    if (stats == all.end() || stats->arenaIndex != profile->arenaIndex)
        stats = all.insert(stats, ArenaStats{.arenaIndex = profile->arenaIndex});
    // Must come before battleIndex is taken from TotalGames, so that the first match gets 1 and
    // not 0.
    ++(playerWon ? stats->wins : stats->losses);
    stats->targetWinRate = profile->targetWinRate;
    BattleLogEntry entry = Describe(*profile);
    entry.battleIndex = stats->TotalGames();
    entry.playerWon = playerWon;
    stats->battles.push_back(entry);
    Save();
}

// Going through Data loads the stored log before the flag changes; otherwise saving the flag would
// drop the stored battles.
void ArenaLogsManager::SetRecordingEnabled(bool enabled) {
    Data().recordingEnabled = enabled;
    Save();
}
void ArenaLogsManager::SetShowDebugOverlay(bool shown) {
    Data().showDebugOverlay = shown;
    Save();
}
// Puts both flags back to false as well, so recording stops until it is turned on again.
void ArenaLogsManager::ClearAllData() {
    data->emplace();
    Save();
}

// The sums also stay in the log, so a later Save writes them as they stood at this call, without
// the matches since.
std::string ArenaLogsManager::GetJsonData() {
    for (ArenaStats& stats : Data().arenaStats) stats.SumUp();
    return Pretty(ToJson(Data()));
}

}  // namespace Ravelok::HumanLikeBots
