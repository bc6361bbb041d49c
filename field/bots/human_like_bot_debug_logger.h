#pragma once
#include <string_view>

namespace Ravelok::HumanLikeBots {

// Where a tool may listen to what opponents decide. The game itself has no such tool.
struct HumanLikeBotDebugLogger {
    static void LogDecision(int /*roundNumber*/, std::string_view /*actionType*/, std::string_view /*targetInfo*/,
                            std::string_view /*chanceInfo*/, std::string_view /*details*/) {}
};

}  // namespace Ravelok::HumanLikeBots
