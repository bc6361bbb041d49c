/*
 * Builds the log lines with which opponents explain their choices. LogUnitSelection and
 * LogFetchedProfile only shape their values and hand them to LogDecision, which checks IsListening
 * and writes a single line.
 */
#include "field/bots/human_like_bot_debug_logger.h"

#include "field/bots/arena_logs_manager.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_config.h"

namespace Ravelok::HumanLikeBots {

// One of the three switches is enough. They are asked anew at each call, so logging can start or
// stop in the middle of a battle.
bool HumanLikeBotDebugLogger::IsListening() {
    return HumanLikeConfig::Instance().humanLikeBotsAdvancedDebug ||
           HumanLikeBotController::Config().enableAdvancedDebugLogging || ArenaLogsManager::RecordingEnabled();
}

void HumanLikeBotDebugLogger::LogDecision(int roundNumber, std::string_view actionType, std::string_view targetInfo,
                                          std::string_view chanceInfo, std::string_view details) {
    if (!IsListening()) return;
    std::string line = Format("[HumanLikeBot] Round {0}: {1}", roundNumber, actionType);
    // Empty parts leave no stray comma behind, so callers pass "" for whatever doesn't apply.
    for (const auto part : {targetInfo, chanceInfo, details})
        if (!part.empty()) line.append(", ").append(part);
    Log::Info(line);
}

void HumanLikeBotDebugLogger::LogUnitSelection(int roundNumber, int unitIndex, std::string_view unitName,
                                               std::string_view reason, bool defenseActive) {
    LogDecision(roundNumber, "chooses a unit", Format("{0} ({1})", unitName, unitIndex),
                defenseActive ? "against a defence" : "", reason);
}

void HumanLikeBotDebugLogger::LogFetchedProfile(std::string_view userId, int unitCount, int castleBlocks,
                                                std::string_view wheelId, std::string_view offensiveId,
                                                std::string_view defensiveId) {
    // Round 0 stands for the time before the battle, as this is no decision of a round. The
    // formatted text is a temporary that lives until LogDecision returns.
    LogDecision(0, "plays like somebody else", userId, "",
                Format("{0} units, {1} blocks, wheels '{2}', items '{3}' and '{4}'", unitCount, castleBlocks, wheelId,
                       offensiveId, defensiveId));
}

}  // namespace Ravelok::HumanLikeBots
