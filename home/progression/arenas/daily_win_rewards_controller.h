#pragma once
#include <memory>
#include <string>

#include "core/mono_singleton.h"
#include "player/arenas/arena_rewards_data.h"

// Chests for the first wins of a day. They come in rounds of five; who has taken a whole round may
// begin the next one, a few times a day.
class DailyWinRewardsController : public MonoSingleton<DailyWinRewardsController> {
public:
    int numberOfRewardsPerSequence = 5, numberOfSequencesPerDay = 4;
    int claimedToday = 0;
    int currentSequence = 1;
    std::string lastResetLocalDate;
    int arenaIndex = 0;                                   // whose chests they are
    std::shared_ptr<const ArenaRewardsData> rewardsData;  // config/daily_wins, unless set before

    Event<int, int> OnProgressChanged;  // claimed, of how many
    Event<> OnDailyReset, OnRewardGranted;

    // True when it has paid a chest.
    bool OnMatchEnded(bool won);
    Chests::ChestType GetRewardType(int index) const { return RewardOf(index, currentSequence - 1); }
    Chests::ChestType GetRewardTypeForNextSeq(int index) const { return RewardOf(index, currentSequence); }

    // Begins a new day if there is one. Whoever shows or changes what the day has brought asks for it first.
    bool EnsureDayIsCurrent();
    void ForceImmediateReset();  // the next round, today
    void OnNewArena();
    void SetNumberOfRewardsPerDay(int newTotal, bool clampClaimed);

    int GetNumberOfRewardsPerSequence() const { return numberOfRewardsPerSequence; }
    int GetNumberOfSequencesPerDay() const { return numberOfSequencesPerDay; }
    int GetNumberOfClaimedRewardsToday() const { return claimedToday; }
    int GetCurrentSequenceNumber() const { return currentSequence; }
    std::pair<int, int> GetProgress() const { return {claimedToday, numberOfRewardsPerSequence}; }
    int RemainingToday() const { return std::max(numberOfRewardsPerSequence - claimedToday, 0); }
    double SecondsUntilAutoReset() const;
    std::string GetTimeRemainingFormatted() const;

protected:
    void OnInitialized() override;

private:
    Chests::ChestType RewardOf(int index, int sequence) const;
    void BeginRound(int sequence);
    void Save() const;
    void TellProgress() { OnProgressChanged(claimedToday, numberOfRewardsPerSequence); }
};
