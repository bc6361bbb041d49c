#pragma once
#include <string_view>

namespace Ravelok::HumanLikeBots {

// Opponents explain themselves in the log, as long as a developer has battles written down.
struct HumanLikeBotDebugLogger {
    static bool IsListening();
    static void LogDecision(int roundNumber, std::string_view actionType, std::string_view targetInfo,
                            std::string_view chanceInfo, std::string_view details);
};

}  // namespace Ravelok::HumanLikeBots
