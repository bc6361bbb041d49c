#include "home/progression/arenas/daily_win_rewards_controller.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "engine/base/wrapped.h"
#include "engine/data/assets.h"
#include "home/progression/cashier.h"
#include "player/arenas/arena_database.h"
#include "player/arenas/arena_progression_controller.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"

using Mistvale::NetworkDateTime;

namespace {

constexpr const char* claimedKey = "DWR_CLAIMED";
constexpr const char* sequenceKey = "DWR_RESETS";
constexpr const char* dateKey = "DWR_LAST_RESET_ISO";
constexpr const char* arenaKey = "DVW_ARENA_INDEX";

std::string Today() { return NetworkDateTime::Now().Text("yyyy-MM-dd"); }

TimeSpan UntilMidnight() {
    const DateTime now = NetworkDateTime::Now();
    return now.Date() + TimeSpan::FromDays(1) - now;
}

// Later arenas begin anew with the first row, so that none may be left out before the last.
std::shared_ptr<ArenaRewardsData> ReadRewards() {
    const auto rewards = Assets<ArenaRewardsData>::Load("config/daily_wins");
    if (rewards)
        ExpectRowForEach(int(rewards->arenaRewards.size()), "config/daily_wins.json", rewards->arenaRewards,
                         &ArenaRewardsData::ArenaRewardSet::arena);
    return rewards;
}

}  // namespace

// The table.

const ArenaRewardsData::ArenaRewardSet* ArenaRewardsData::GetArenaRewardSetForArena(int arenaIndex) const {
    if (arenaRewards.empty()) return nullptr;
    const int arena = std::max(arenaIndex, 0) % int(arenaRewards.size());
    const auto found = std::ranges::find(arenaRewards, arena, &ArenaRewardSet::arena);
    return found == arenaRewards.end() ? nullptr : &*found;
}

const ArenaRewardsData::ArenaRewardSequence* ArenaRewardsData::ArenaRewardSet::GetRewardSequenceForIndex(
    int index) const {
    if (rewardSequences.empty()) return nullptr;
    return &Wrapped(rewardSequences, index);
}

Chests::ChestType ArenaRewardsData::ArenaRewardSequence::GetRewardForIndex(int index) const {
    if (sequenceRewards.empty()) return Chests::ChestType::Bronze;
    return Wrapped(sequenceRewards, index);
}

// The day.

void DailyWinRewardsController::OnInitialized() {
    if (!rewardsData) rewardsData = ReadRewards();
    auto save = SaveController::Instance();
    claimedToday = save->Load<int>(claimedKey, false, 0);
    currentSequence = save->Load<int>(sequenceKey, false, 1);
    lastResetLocalDate = save->Load<std::string>(dateKey, false);
    arenaIndex = save->Load<int>(arenaKey, false, CurrentArena());
    EnsureDayIsCurrent();
    TellProgress();
}

void DailyWinRewardsController::Save() const {
    auto save = SaveController::Instance();
    save->Save(claimedKey, false, claimedToday);
    save->Save(sequenceKey, false, currentSequence);
    save->Save(dateKey, false, lastResetLocalDate);
    save->Save(arenaKey, false, arenaIndex);
}

void DailyWinRewardsController::BeginRound(int sequence) {
    currentSequence = sequence;
    arenaIndex = CurrentArena();
    lastResetLocalDate = Today();
    Save();
}

// Any other date begins a new day, also an earlier one.
bool DailyWinRewardsController::EnsureDayIsCurrent() {
    if (lastResetLocalDate == Today()) return false;
    claimedToday = 0;
    BeginRound(1);
    OnDailyReset();
    TellProgress();
    return true;
}

bool DailyWinRewardsController::OnMatchEnded(bool won) {
    EnsureDayIsCurrent();
    if (!won || claimedToday >= numberOfRewardsPerSequence) return false;
    Cashier::Hand(Reward::ChestOf(GetRewardType(claimedToday), arenaIndex), {});
    ++claimedToday;
    Save();
    OnRewardGranted();
    TellProgress();
    return true;
}

Chests::ChestType DailyWinRewardsController::RewardOf(int index, int sequence) const {
    if (index < 0 || index >= numberOfRewardsPerSequence || !rewardsData) return Chests::ChestType::Bronze;
    const auto set = rewardsData->GetArenaRewardSetForArena(arenaIndex);
    const auto rewards = set ? set->GetRewardSequenceForIndex(sequence) : nullptr;
    return rewards ? rewards->GetRewardForIndex(index) : Chests::ChestType::Bronze;
}

void DailyWinRewardsController::ForceImmediateReset() {
    if (EnsureDayIsCurrent()) return;  // which begins with a round of its own
    claimedToday = 0;
    const bool isSameArena = CurrentArena() == arenaIndex;
    BeginRound(isSameArena && currentSequence < numberOfSequencesPerDay ? currentSequence + 1 : 1);
    OnDailyReset();
    TellProgress();
}

void DailyWinRewardsController::OnNewArena() {
    arenaIndex = CurrentArena();
    currentSequence = 1;
    Save();
}

void DailyWinRewardsController::SetNumberOfRewardsPerDay(int newTotal, bool clampClaimed) {
    numberOfRewardsPerSequence = std::max(newTotal, 1);
    if (clampClaimed) claimedToday = std::min(claimedToday, numberOfRewardsPerSequence);
    Save();
    TellProgress();
}

double DailyWinRewardsController::SecondsUntilAutoReset() const { return UntilMidnight().TotalSeconds(); }

std::string DailyWinRewardsController::GetTimeRemainingFormatted() const {
    return FormatNumber::TimeLeft(UntilMidnight(), "hh mm");
}
