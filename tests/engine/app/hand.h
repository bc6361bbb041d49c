#pragma once
#include "engine/input/input.h"
#include "engine/object/frame.h"

// A hand on the screen or on the mouse, in a game that draws so many frames a second. The hand doesn't care: it tells
// where it is 125 times a second, and may be gone before anybody has seen it.
class Hand {
public:
    explicit Hand(double framesPerSecond, int finger = 0) : frame(1 / framesPerSecond), id(finger) {}

    void Press(Vec2 pixel) { Tell(Touch::Phase::Began, pixel); }
    void Move(Vec2 by, double seconds) {
        constexpr double pause = 1 / 125.;
        const Vec2 start = place;
        for (double time = pause; time < seconds + pause / 2; time += pause) {
            Rest(pause);
            Tell(Touch::Phase::Moved, start + by * float(std::min(time / seconds, 1.)));
        }
    }
    void Rest(double seconds) {
        for (due += seconds; due >= frame; due -= frame) Frame::Run(frame);
    }
    void LetGo() { Tell(Touch::Phase::Ended, place); }
    void Tap(Vec2 pixel) {
        Press(pixel);
        Rest(0.08);
        LetGo();
    }
    void Strike(Key key) {
        Input::TellKey(key, true);
        Rest(2 * frame);
        Input::TellKey(key, false);
    }

private:
    void Tell(Touch::Phase phase, Vec2 pixel) { Input::TellTouch(id, phase, place = pixel); }

    double frame, due = 0;
    int id;
    Vec2 place;
};
