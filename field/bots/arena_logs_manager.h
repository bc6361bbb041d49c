/*
 * Declares the bot battle log and the shape it has in its file: a container with two switches and
 * a list of arenas, each arena with its counts and its battles. Each of the three structs lists
 * its members in Fields, which gives them their names in the JSON. ArenaLogsManager has only
 * static members and keeps one container for the whole game, read on first use. Its setters,
 * ClearAllData and RecordBattle, when it records, write the file at once.
 */
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/class_state.h"

namespace Ravelok::HumanLikeBots {

// Declared only, since a pointer is all that's needed here; files that include this don't depend
// on the profile's header.
struct HumanLikeBotProfile;

// One match against an opponent that feels like a person: how it came about, and who won.
struct BattleLogEntry {
    int battleIndex = 0;  // of its arena, from 1
    int arenaIndex = 0;
    // The tier and payer type are kept as names so that people can read them. SumUp compares
    // botTier with the name for Losing, so changing that name would miscount logs already stored.
    std::string timestamp, botTier, payerType;
    float winIndex = 0;
    // Copied as they stood in the profile, so both may be true at once, while selectionReason
    // tells only the first cause that applied.
    bool isGuaranteed = false, isForcedTier = false;
    std::string selectionReason;
    bool playerWon = false;
    float targetWinRate = 0, winRateRoll = 0;
    bool isStreakOverride = false;
    int winStreak = 0, loseStreak = 0;
    float baseTargetWinRate = 0, streakAdjustment = 0;
    bool isDomination = false, isTutorialMatch = false;
    int tutorialMatchIndex = 0;
    bool isPurchaseBoostActive = false;
    int purchaseBoostGamesRemaining = 0;
    // "None" when the profile knows of no previous opponent.
    std::string previousOpponentType;
    bool previousGameWon = false;
    std::string winningBotStyle;
    int deckSize = 0;
    float botAvgUnitLevel = 0, botAvgCastleUpgrade = 0;
    int specialChunkCount = 0, normalBlockCount = 0, premiumUnitCount = 0, payerLegendaryCount = 0;
    float legendaryRollValue = 0;
    std::string legendaryRollResult;
    float unitLevelMultiplier = 0, blockCountMultiplier = 0, upgradeCountMultiplier = 0;
    int offensiveHelperLevel = 0, defensiveHelperLevel = 0;
    std::string offensiveHelperId, defensiveHelperId;
    int botForgeLevel = 0;
    float payerRollValue = 0, dominationRollValue = 0, difficultyScore = 0;
    bool canBotMove = false;
    std::string unitSelectionStrategy, castleBuildCategory;

    // A member missing from this list doesn't reach the file, and a changed text no longer matches
    // logs already written. Each call returns something that can be called again, which is what
    // lets the pairs be chained.
    static void Fields(auto& field) {
        using B = BattleLogEntry;
        field("battleIndex", &B::battleIndex)("arenaIndex", &B::arenaIndex)("timestamp", &B::timestamp);
        field("botTier", &B::botTier)("payerType", &B::payerType)("winIndex", &B::winIndex);
        field("isGuaranteed", &B::isGuaranteed)("isForcedTier", &B::isForcedTier);
        field("selectionReason", &B::selectionReason)("playerWon", &B::playerWon);
        field("targetWinRate", &B::targetWinRate)("winRateRoll", &B::winRateRoll);
        field("isStreakOverride", &B::isStreakOverride)("winStreak", &B::winStreak)("loseStreak", &B::loseStreak);
        field("baseTargetWinRate", &B::baseTargetWinRate)("streakAdjustment", &B::streakAdjustment);
        field("isDomination", &B::isDomination)("isTutorialMatch", &B::isTutorialMatch);
        field("tutorialMatchIndex", &B::tutorialMatchIndex)("isPurchaseBoostActive", &B::isPurchaseBoostActive);
        field("purchaseBoostGamesRemaining", &B::purchaseBoostGamesRemaining);
        field("previousOpponentType", &B::previousOpponentType)("previousGameWon", &B::previousGameWon);
        field("winningBotStyle", &B::winningBotStyle)("deckSize", &B::deckSize);
        field("botAvgUnitLevel", &B::botAvgUnitLevel)("botAvgCastleUpgrade", &B::botAvgCastleUpgrade);
        field("specialChunkCount", &B::specialChunkCount)("normalBlockCount", &B::normalBlockCount);
        field("premiumUnitCount", &B::premiumUnitCount)("payerLegendaryCount", &B::payerLegendaryCount);
        field("legendaryRollValue", &B::legendaryRollValue)("legendaryRollResult", &B::legendaryRollResult);
        field("unitLevelMultiplier", &B::unitLevelMultiplier)("blockCountMultiplier", &B::blockCountMultiplier);
        field("upgradeCountMultiplier", &B::upgradeCountMultiplier);
        field("offensiveHelperLevel", &B::offensiveHelperLevel)("defensiveHelperLevel", &B::defensiveHelperLevel);
        field("offensiveHelperId", &B::offensiveHelperId)("defensiveHelperId", &B::defensiveHelperId);
        field("botForgeLevel", &B::botForgeLevel)("payerRollValue", &B::payerRollValue);
        field("dominationRollValue", &B::dominationRollValue)("difficultyScore", &B::difficultyScore);
        field("canBotMove", &B::canBotMove)("unitSelectionStrategy", &B::unitSelectionStrategy);
        field("castleBuildCategory", &B::castleBuildCategory);
    }
};

// All matches of one arena. The sums are made when somebody asks for the whole text.
struct ArenaStats {
    // The key by which the container keeps its arenas sorted; each arena has one entry.
    int arenaIndex = 0;
    // Raised by RecordBattle with each match, so they are right at any time, unlike the sums
    // below.
    int wins = 0, losses = 0;
    float targetWinRate = 0;  // of the last match
    // In the order they were recorded, since new ones go to the end.
    std::vector<BattleLogEntry> battles;
    // This and the fields below are filled by SumUp; until it runs they are zero or as old as its
    // last run.
    float actualWinRate = 0;
    int totalGames = 0;
    float winRateDelta = 0;
    int winsVsLosingBot = 0, lossesVsLosingBot = 0, winsVsWinningBot = 0, lossesVsWinningBot = 0;
    // Expected counts come from the last match's target rate applied to all games, actual ones
    // from the tier noted in each battle. A target that changed between matches therefore shifts
    // the expectation for the earlier ones too.
    int expectedLosingBots = 0, actualLosingBots = 0, expectedWinningBots = 0, actualWinningBots = 0;

    // Gives 0 before the first game instead of dividing by zero; 3 wins and 1 loss give 0.75.
    float WinRate() const { return TotalGames() ? float(wins) / float(TotalGames()) : 0; }
    int TotalGames() const { return wins + losses; }
    void SumUp();

    // The derived sums are listed too, so they are stored and read back with the rest.
    static void Fields(auto& field) {
        using A = ArenaStats;
        field("arenaIndex", &A::arenaIndex)("wins", &A::wins)("losses", &A::losses);
        field("targetWinRate", &A::targetWinRate)("battles", &A::battles)("actualWinRate", &A::actualWinRate);
        field("totalGames", &A::totalGames)("winRateDelta", &A::winRateDelta);
        field("winsVsLosingBot", &A::winsVsLosingBot)("lossesVsLosingBot", &A::lossesVsLosingBot);
        field("winsVsWinningBot", &A::winsVsWinningBot)("lossesVsWinningBot", &A::lossesVsWinningBot);
        field("expectedLosingBots", &A::expectedLosingBots)("actualLosingBots", &A::actualLosingBots);
        field("expectedWinningBots", &A::expectedWinningBots)("actualWinningBots", &A::actualWinningBots);
    }
};

// Everything that goes into the file, switches included, so the settings outlast the session
// together with the battles.
struct ArenaLogsDataContainer {
    bool recordingEnabled = false, showDebugOverlay = false;
    std::vector<ArenaStats> arenaStats;  // by arena

    static void Fields(auto& field) {
        using A = ArenaLogsDataContainer;
        field("recordingEnabled", &A::recordingEnabled)("showDebugOverlay", &A::showDebugOverlay);
        field("arenaStats", &A::arenaStats);
    }
};

// Writes down for developers whether opponents turn out as they are meant to. The game never
// begins that by itself: somebody must put a file there whose "recordingEnabled" is true.
class ArenaLogsManager {
public:
    // Does nothing without a profile or while recording is off. Otherwise it adds the match to its
    // arena, creating the arena's entry at its first match.
    static void RecordBattle(const HumanLikeBotProfile* profile, bool playerWon);

    // Hands out the shared log itself, not a copy. Load and ClearAllData replace its contents, so
    // references to arenas or battles inside it must not be kept across them.
    static ArenaLogsDataContainer& Data();  // read on first use
    // The first call may read the file, as it goes through Data.
    static bool RecordingEnabled() { return Data().recordingEnabled; }
    static void SetRecordingEnabled(bool enabled);
    static bool ShowDebugOverlay() { return Data().showDebugOverlay; }
    static void SetShowDebugOverlay(bool shown);
    static void ClearAllData();
    // Updates the sums inside the shared log as well as returning the text.
    static std::string GetJsonData();

    // Replaces what is in memory, so changes that haven't been saved are lost.
    static void Load();
    static void Save();
    static std::filesystem::path FilePath();

private:
    // Empty means not read yet, which is different from a log without battles; Data relies on this
    // to load just once.
    static inline ClassState<std::optional<ArenaLogsDataContainer>> data;
};

}  // namespace Ravelok::HumanLikeBots
