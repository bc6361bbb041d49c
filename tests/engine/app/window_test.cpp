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

    // Past the library's queue: where SDL2 is a layer over SDL3, a wheel gets lost there, and a text ends the program.
    static void Tell(const SDL_Event& event) {
        Application::Take(event);
        Application::RunFrames(1);
    }
};

TEST_F(AWindow, PassesOnMouseAndKeyboard) {
    Tell({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_RIGHT}});
    EXPECT_FALSE(Input::First());
    Tell({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 100, .y = 50}});
    ASSERT_TRUE(Input::IsPressed());
    Tell({.motion = {.type = SDL_MOUSEMOTION, .state = SDL_BUTTON_LMASK, .x = 60, .y = 90}});
    EXPECT_EQ(Input::First()->position, Vec2(60, 110));
    Tell({.button = {.type = SDL_MOUSEBUTTONUP, .button = SDL_BUTTON_LEFT, .x = 60, .y = 90}});
    EXPECT_EQ(Input::First()->phase, Touch::Phase::Ended);
    Tell({.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = -2}});
    EXPECT_EQ(Input::Wheel(), -2);

    Tell({.text = {.type = SDL_TEXTINPUT, .text = "ö"}});
    EXPECT_EQ(Input::Typed(), "ö");
    Application::SetClipboard("Zoë");
    Tell({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_v, .mod = KMOD_LCTRL}}});
    EXPECT_EQ(Input::Typed(), "Zoë");
    Tell({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_ESCAPE}}});
    EXPECT_TRUE(Input::IsPressed(Key::Escape));
    Tell({.key = {.type = SDL_KEYUP, .keysym = {.sym = SDLK_ESCAPE}}});
    EXPECT_FALSE(Input::IsHeld(Key::Escape));
    Tell({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_KP_ENTER}}});
    EXPECT_TRUE(Input::IsPressed(Key::Enter));
}

// Whoever switches to the full screen while he pulls would aim elsewhere, and a hand lets go unseen when the window
// goes.
TEST_F(AWindow, TakesBackWhatAHandIsDoingWhenItChangesOrGoes) {
    for (auto what : {SDL_WINDOWEVENT_SIZE_CHANGED, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_FOCUS_LOST}) {
        Input::TellTouch(0, Touch::Phase::Began, {100, 100});
        Application::RunFrames(2);
        ASSERT_TRUE(Input::IsHeld());
        Tell({.window = {.type = SDL_WINDOWEVENT, .event = Uint8(what)}});
        ASSERT_TRUE(Input::First()) << what;
        EXPECT_EQ(Input::First()->phase, Touch::Phase::Cancelled) << what;
        Application::RunFrames(1);
    }
}

}  // namespace
