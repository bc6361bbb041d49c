#include "home/result/enemy_trophy_selector.h"

#include <algorithm>
#include <cstdlib>

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"

namespace {

// The longer the player has been winning, the more opponents are weaker ones.
bool IsWeaker(const TrophyConfigSO& config, int winStreak) {
    float streak = Clamp01(float(winStreak) / float(std::max(config.winStreakPivot, 1)));
    return Random::Value() < 0.5f + 0.35f * streak;
}

int Draw(int most) { return most < 1 ? 0 : Random::Range(0, most + 1); }

}  // namespace

int EnemyTrophySelector::GetEnemyTrophies() {
    auto player = ArenaProgressionController::Instance();
    auto holder = SOHolder::Instance();
    return GenerateEnemyTrophies(*holder->trophyConfig, holder->GetArenaData(player->GetCurrentArenaIndex()),
                                 player->GetCurrentTrophies(), GameController::Instance()->GetWinStreak());
}

int EnemyTrophySelector::GenerateEnemyTrophies(const TrophyConfigSO& config, const ArenaData& arenaData,
                                               int playerTrophies, int winStreak) {
    int lowest = arenaData.trophiesRequired;
    int trophies;
    if (arenaData.maxTrophies == ArenaData::openEnd) {
        int offset = Draw(config.finalArenaMaxBotDiff);
        trophies = std::max(IsWeaker(config, winStreak) ? playerTrophies - offset : playerTrophies + offset, lowest);
    } else {
        int highest = std::max(lowest, arenaData.maxTrophies - 1);
        int player = std::clamp(playerTrophies, lowest, highest);
        int maxOffset = RoundToInt(config.botTrophyAmountMinMaxOffsetPercentage * float(highest - lowest));
        trophies = IsWeaker(config, winStreak) ? player - Draw(std::min(maxOffset, player - lowest))
                                               : player + Draw(std::min(maxOffset, highest - player));
    }
    SetCurrentMatchEnemyTrophies(trophies);
    return trophies;
}

int EnemyTrophySelector::CalculateTrophyChange(bool won) {
    auto player = ArenaProgressionController::Instance();
    auto holder = SOHolder::Instance();
    int arena = player->GetCurrentArenaIndex(), trophies = player->GetCurrentTrophies();
    int opponent = GetCurrentMatchEnemyTrophies();
    return CalculateTrophyChangeInternal(won, *holder->trophyConfig, holder->GetArenaData(arena),
                                         holder->trophyConfig->GetArena(arena), trophies,
                                         opponent < 0 ? trophies : opponent)
        .amount;
}

EnemyTrophySelector::Change EnemyTrophySelector::CalculateTrophyChangeInternal(bool won, const TrophyConfigSO& config,
                                                                               const ArenaData& arenaData,
                                                                               const ArenaTrophyItem& arenaItem,
                                                                               int playerTrophies, int botTrophies) {
    Change change;
    int ahead = botTrophies - playerTrophies;
    change.difference = Clamp01(float(std::abs(ahead)) / float(std::max(config.diffForMaxOffset, 1)));
    change.base = won ? arenaItem.baseWin : arenaItem.baseLose;
    change.extra = RoundToInt(change.difference * (won ? config.maxWinOffset : config.maxLoseOffset));
    if (ahead < 0) change.extra = -change.extra;

    change.amount = change.base + change.extra;
    // Nobody falls out of an arena.
    if (!won)
        change.amount = std::min(std::abs(change.amount), std::max(0, playerTrophies - arenaData.trophiesRequired));
    return change;
}
