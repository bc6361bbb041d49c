#pragma once
#include <string>

#include "core/global_events.h"
#include "engine/object/component.h"
#include "engine/object/event.h"

class Animator;
class Label;
class Slider;
namespace Tessaro {
class Background;
}

// The seconds that are left of a turn, in the colours of the side that plays.
class TurnClock : public Component {
public:
    // Set by the scene; all of it may be absent.
    Ref<Animator> timerAnim;  // its parameter "Active" shows the clock
    Ref<Tessaro::Background> timerColorBackground;
    Ref<Slider> timerSlider;
    Ref<Label> timerField;

    float maxTimeForTurn = 5;
    float timer = 5;
    Event<> onExpired;
    bool isHeld = false;  // something lies over the battle

    // A clock that already runs goes on.
    void Show(bool shown, PlayingSide side);
    // Every frame of a battle that isn't over.
    void Run();

    // Whole seconds, and a bar that is only empty at the very end.
    static int SecondsShown(float timer);
    static float SliderShown(float share);

private:
    void ShowTime();
    void UpdateTimerBackgroundColor(PlayingSide side);

    bool isRunning = false;
    std::string localizedSeconds;
};
