/*
 * Declares the log of the opponents' decisions, a set of static functions without state of their
 * own. Callers needn't ask IsListening first, since each path to the log asks it.
 */
#pragma once
#include <string_view>

#include "engine/base/format.h"
#include "engine/base/log.h"

namespace Ravelok::HumanLikeBots {

// Opponents explain themselves in the log, as long as a developer has battles written down.
struct HumanLikeBotDebugLogger {
    static bool IsListening();
    static void LogDecision(int roundNumber, std::string_view actionType, std::string_view targetInfo,
                            std::string_view chanceInfo, std::string_view details);
    static void LogUnitSelection(int roundNumber, int unitIndex, std::string_view unitName, std::string_view reason,
                                 bool defenseActive);
    static void LogFetchedProfile(std::string_view userId, int unitCount, int castleBlocks, std::string_view wheelId,
                                  std::string_view offensiveId, std::string_view defensiveId);
    // The text is put together only while somebody listens, but the caller works out the values in
    // any case, so they should be cheap and free of side effects.
    template <class... Values>
    static void Tell(std::string_view text, const Values&... values) {
        if (IsListening()) Log::Info(Format(text, values...));
    }
};

}  // namespace Ravelok::HumanLikeBots
