// What the player's desktop does to the window.
#include <SDL.h>

#include "engine/app/application.h"
#include "engine/input/input.h"
#include "tests/engine/object/world.h"

namespace {

class AWindow : public WorldTest {
protected:
    AWindow() { Application::Start({.mode = Gpu::Mode::Offscreen, .size = {400, 200}}); }
    ~AWindow() override { Gpu::Stop(); }
};

// Whoever switches to the full screen while he pulls would aim elsewhere, and a hand lets go unseen when the window
// goes.
TEST_F(AWindow, TakesBackWhatAHandIsDoingWhenItChangesOrGoes) {
    for (auto what : {SDL_WINDOWEVENT_SIZE_CHANGED, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_FOCUS_LOST}) {
        Input::TellTouch(0, Touch::Phase::Began, {100, 100});
        Application::RunFrames(2);
        ASSERT_TRUE(Input::IsHeld());
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = Uint8(what)}};
        SDL_PushEvent(&event);
        Application::RunFrames(1);
        ASSERT_TRUE(Input::First()) << what;
        EXPECT_EQ(Input::First()->phase, Touch::Phase::Cancelled) << what;
        Application::RunFrames(1);
    }
}

}  // namespace
