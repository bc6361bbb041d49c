#include "field/bots/human_like_bot_debug_logger.h"

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "field/bots/arena_logs_manager.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_config.h"

namespace Ravelok::HumanLikeBots {

bool HumanLikeBotDebugLogger::IsListening() {
    return HumanLikeConfig::Instance().humanLikeBotsAdvancedDebug ||
           HumanLikeBotController::Config().enableAdvancedDebugLogging || ArenaLogsManager::RecordingEnabled();
}

void HumanLikeBotDebugLogger::LogDecision(int roundNumber, std::string_view actionType, std::string_view targetInfo,
                                          std::string_view chanceInfo, std::string_view details) {
    if (!IsListening()) return;
    std::string line = Format("[HumanLikeBot] Round {0}: {1}", roundNumber, actionType);
    for (const auto part : {targetInfo, chanceInfo, details})
        if (!part.empty()) line.append(", ").append(part);
    Log::Info(line);
}

}  // namespace Ravelok::HumanLikeBots
