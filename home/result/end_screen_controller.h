#pragma once
#include "core/mono_singleton.h"

// Ends a battle: works out what was won, and keeps it.
class EndScreenController : public MonoSingleton<EndScreenController> {
public:
    bool calledEnd = false;

    void TriggerEnd(bool win);
    // Books the trophies, and tells how many they really were.
    int HandleArenaTrophies(bool win, int currentArenaIndex);
    int GetMatchTrophies(bool won) const;
    int GetMatchCoins(bool won) const;
    int GetMatchWood(bool win) const;

protected:
    void OnInitialized() override;

private:
    void TellOfWin(bool dontCount, bool showRewards);
    void TellOfLoss(bool dontCount);
    void BookRewards(bool win, int arena);
    void OpenConclusionPanel(bool win, bool showRewards);
};
