#pragma once
#include <array>
#include <vector>

#include "core/mono_singleton.h"

// Plans how hard the next opponents are: out of ten matches in an arena, a few are meant to be
// lost. For a match to be won it takes an opponent the player has beaten before, for one to be
// lost, one that has beaten the player.
class WinLoseController : public MonoSingleton<WinLoseController> {
public:
    using Indexes = std::vector<int>;

    int currentBotIndex = 0;
    Indexes winIndexes;                    // opponents the player has beaten
    Indexes loseIndexes;                   // those that have beaten the player
    Indexes winLoseIndexes = Indexes(10);  // the plan: 0 = to be won, 1 = to be lost
    int winLoseIndex = 0;                  // where in the plan we are
    bool canIncreaseIndex = false;         // this match belongs to the plan
    int previousArenaIndex = -1;           // the plan's arena
    // Matches to be won out of ten, from the third arena on.
    std::array<float, 6> winRateIndexes{8.8f, 8.5f, 8.0f, 7.5f, 7.0f, 6.5f};
    int debugWinLoseIndex = 0;
    int testBotIndex = -1;  // from 0 on, always this opponent

    static inline Event<> onLost;  // before the loss is booked

    // Chooses the opponent of the next match and prepares it.
    void SetBotIndex(int arenaIndex);
    void DetectWin(bool dontCount);
    void DetectLoss(bool dontCount);
    // After a purchase the next four matches are to be won.
    void GuaranteeWin();
    // The average level of the player's deck, counted from 1. It follows a stronger deck
    // slowly, so that opponents don't leap ahead after a good day.
    float GetAveragePlayerLevel();

    static Indexes GenerateArray(int length, float value);
    static int PickIndex(const Indexes& winIndexes, const Indexes& loseIndexes, int slot);

protected:
    void OnInitialized() override;

private:
    void MakePlan(int arenaIndex);
    void Book(Indexes& to, Indexes& from);
    void PassSlot(int kind);
    void SaveArrays();

    float cachedAverageLevel = -1;
};
