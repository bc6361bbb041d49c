#pragma once
#include "engine/app/application.h"
#include "engine/base/class_state.h"
#include "engine/base/device_clock.h"
#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"

// Of the window, for tests that play in several.
struct ScreenSize : Vec2 {
    using Vec2::Vec2;
    friend void PrintTo(ScreenSize size, std::ostream* out) { *out << size.x << 'x' << size.y; }
};

// Plays the game like a player: with fingers on the real screens, whose pictures it keeps
// in build/shots. The player's folder is a new, empty one.
class PlayerTest : public WorldTest {
protected:
    explicit PlayerTest(Vec2 size = {1600, 800}) {
        DeviceClock::GoOnFrom(DateTime(2026, 5, 13, 10));  // a Wednesday, and in no zone shortly before midnight
        RestartProcess();                                  // nobody keeps a picture from before these graphics
        Application::Start({.mode = Gpu::Mode::Offscreen, .size = size});
        Application::isDrawing = false;
    }
    ~PlayerTest() override {
        Application::isDrawing = true;
        DeviceClock::LetGo();
        Frame::Reset();
        Preferences::CloseDevice();
        Gpu::Stop();
    }

    // At a point counted in units from the middle of the reference screen.
    void Tap(Vec2 at) {
        Vec2 pixel = Canvas::ScreenSize() / 2 + at * Canvas::PixelsPerUnit();
        Input::TellTouch(0, Touch::Phase::Began, pixel);
        Play(0.05);
        Input::TellTouch(0, Touch::Phase::Ended, pixel);
        Play(0.2);
    }
    static void Play(double seconds) { Application::RunFrames(std::max(1, int(seconds * 60))); }
    static void KeepShot(const std::string& name) { Seen().SavePng("build/shots/" + name + ".png"); }
    // Only the frames that somebody looks at are drawn.
    static Image Seen() {
        Application::isDrawing = true;
        Frames(1);
        Application::isDrawing = false;
        return Gpu::Capture();
    }

private:
    PlayerFolder folder;
};
