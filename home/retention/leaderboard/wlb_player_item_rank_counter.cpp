#include "home/retention/leaderboard/wlb_player_item_rank_counter.h"

#include "engine/math/numbers.h"
#include "engine/ui/label.h"

Routine WLBPlayerItemRankCounter::AnimateRank() {
    if (!rankField) co_return;
    for (float elapsed = 0; rankBefore != rankAfter && elapsed < duration;) {
        co_await NextFrame();
        elapsed += Time::Delta();
        rankField->SetText(std::to_string(RoundToInt(Lerp(float(rankBefore), float(rankAfter), elapsed / duration))));
    }
    rankField->SetText(std::to_string(rankAfter));
}
