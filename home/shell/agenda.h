#pragma once
#include <vector>

#include "core/mono_singleton.h"

// What comes up by itself in the menu, the most urgent first. This is the only place that orders it.
enum class Due {
    LateQuests,   // finished in their time, and not fetched
    Calendar,     // or a streak that is at stake
    WeeksReward,  // of the race
    BattlePay,
    Forge,
    Chests,  // that nobody has seen being opened yet
    Lesson,  // points at something as long as nothing else is on
    PiggyBank,
    Offer,  // or a present
};

// Lets one thing after the other come up in the menu. Nobody opens anything there unasked without a turn:
//
//     Routine LoginStreakController::ShowPopUp() {
//         const Agenda::Turn turn(Due::Calendar);
//         co_await turn.Come();
//         dailyLoginPopup->Open();
//     }
//
// A turn comes when the menu is free: it is the newest panel, and nothing lies over it, whoever has opened that. So
// what the player taps open only keeps the others waiting, and a turn needn't last longer than until its window is
// there. It ends with its routine, however that ends.
class Agenda : public MonoSingleton<Agenda> {
public:
    class Turn {
    public:
        explicit Turn(Due due);
        ~Turn();
        Turn(const Turn&) = delete;

        Routine Come() const;
        // From now on until the turn is over the menu takes no touches. They only hurry what there is to see.
        void KeepTouches();

    private:
        friend class Agenda;
        Ref<Agenda> agenda;  // without one there is nobody to wait for
        Due due;
        bool keepsTouches = false;
    };

    // Something has its turn, or gets it now.
    bool IsBusy() const;
    // Nothing has, and no window lies over the menu.
    bool IsMenuAtRest() const { return !current && IsMenuFree(); }

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    static bool IsMenuNewest();
    bool IsMenuFree() const;
    bool IsAwaited(bool (*isMeant)(const Turn&)) const;
    Turn* Next() const;
    void GuardMenu();
    void HoldTouches(bool areHeld);

    std::vector<Turn*> line;  // in the order in which they asked
    Turn* current = nullptr;
    bool areTouchesHeld = false, wasLit = false;
    double atRestSince = 0;
};
