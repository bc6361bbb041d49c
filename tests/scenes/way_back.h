#pragma once
#include "engine/ui/reach.h"
#include "tests/scenes/game_scene.h"
#include "ui/way_out.h"

// Closes whatever is open, as a player does it, until a finger could press this. False when nothing helps.
inline bool GoBackTo(const Ref<SceneObject>& place) {
    for (int taps = 0; taps < 60; ++taps) {
        RunningGame::PlayFor(0.5);
        if (IsInReach(*place)) return true;
        if (auto out = WayOut::Nearest()) {
            RunningGame::Press(out);
            continue;
        }
        const Vec2 somewhere = Canvas::ScreenSize() * Vec2(0.5f, 0.12f);  // "Tap to continue"
        for (auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::TellTouch(0, phase, somewhere);
            RunningGame::PlayFor(0.1);
        }
    }
    return false;
}
