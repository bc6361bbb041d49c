#pragma once
#include <string>
#include <vector>

#include "engine/math/vector.h"

// A finger on the screen, or the mouse with its button held.
struct Touch {
    enum class Phase { Began, Moved, Resting, Ended, Cancelled };
    int id = 0;
    Phase phase = Phase::Began;
    Vec2 position, moved;   // pixels, from the lower left corner; the move since the last frame
    Vec2 start = position;  // where it came down

    bool IsOver() const { return phase == Phase::Ended || phase == Phase::Cancelled; }

    // What the interface makes of it, which knows the screen and all that lies on it.
    float strayed = 0;      // how far it has been from where it came down, in units of the reference screen
    bool isInWorld = true;  // it came down beside all buttons and windows

    // Whatever strays farther is a drag, wherever it ends.
    static constexpr float TapDistance = 10;
    bool IsTap() const { return strayed < TapDistance; }
    // On what stands in the workshop a thumb may slip so far, and between the taps of a double one.
    static constexpr float SlipDistance = 50;
};

// Letters and digits are named by themselves: Key('E').
enum class Key : int { Left = 256, Right, Up, Down, PageUp, PageDown, Enter, Escape, Backspace, Tab, F11, F12 };

// What the player does with fingers, mouse and keyboard. The window tells it, and so does a
// test: both go the same way, so a test plays like a player. Whatever is told becomes true
// with the next frame, and a touch that was too short for one still lasts one.
class Input {
public:
    // All touches of this frame, the oldest first; ended ones are there for their last time.
    static const std::vector<Touch>& Touches();
    // The oldest one; none when nothing touches.
    static const Touch* First();
    // A new press in this frame.
    static bool IsPressed();
    // Held, also when asked in a physics step.
    static bool IsHeld();

    static Vec2 Pointer();  // where the mouse is, or the last touch was
    static float Wheel();

    static bool IsPressed(Key key);
    static bool IsHeld(Key key);
    static const std::string& Typed();  // letters written in this frame; '\b' erases the one before

    // For the window, and for tests.
    static void TellTouch(int id, Touch::Phase phase, Vec2 position);
    static void TellPointer(Vec2 position);
    static void TellWheel(float steps);
    static void TellKey(Key key, bool isDown);
    static void TellTyped(std::string text);
    // All that hands are doing is broken off: nobody may take it for a tap or a shot.
    static void TakeBack();

    // For the interface.
    static void Judge(int id, float strayed, bool isInWorld);
    static void Spend(Key key);  // it has done its work: nobody else hears of it

    // Hangs the input into the frame; it begins without any touch or key.
    static void Start();
};
