#pragma once
#include "core/mono_singleton.h"

// Ends a battle: works out what was won and keeps it as soon as it is decided, so that whoever leaves
// during the celebration has it all the same; and shows it when the celebration is over.
class EndScreenController : public MonoSingleton<EndScreenController> {
public:
    bool calledEnd = false;

    void Book(bool win);
    // Shows the end; a battle that nobody has booked yet is booked first.
    void TriggerEnd(bool win);
    // Books the trophies, and tells how many they really were.
    int HandleArenaTrophies(bool win, int currentArenaIndex);
    int GetMatchTrophies(bool won) const;
    int GetMatchCoins(bool won) const;
    int GetMatchWood(bool win) const;

protected:
    void OnInitialized() override;

private:
    void TellOfWin(bool dontCount);
    void TellOfLoss(bool dontCount);
    void BookRewards(bool win, int arena);
    void OpenConclusionPanel(bool win);

    bool isBooked = false;
    bool paysBattle = false;  // the very first one is a lesson
};
