#include "engine/app/application.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <csignal>
#include <ctime>
#include <thread>
#include <utility>

#include "engine/app/ui_input.h"
#include "engine/base/log.h"
#include "engine/base/memory.h"
#include "engine/draw/atlases.h"
#include "engine/draw/camera.h"
#include "engine/draw/kept_screen.h"
#include "engine/draw/picture_sheet.h"
#include "engine/input/input.h"
#include "engine/net/web.h"
#include "engine/object/frame.h"
#include "engine/physics/physics.h"
#include "engine/ui/canvas.h"
#include "engine/ui/ui_drawing.h"

namespace {

constexpr double graceSeconds = 3;

// Nobody sees then what it would show.
bool IsWindowHidden() {
    return Gpu::Window() && SDL_GetWindowFlags(Gpu::Window()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN);
}

void DrawFrame() {
    if (!Gpu::IsThere() || !Application::isDrawing || IsWindowHidden()) return;
    const PictureSheet::InPassing inPassing(Application::isWatched);
    const KeptScreen screen;  // draws at its end
    {
        Physics::Gliding gliding;
        Camera::DrawAll();
    }
    DrawUi();
}

// Nearly as long as the screen shows a picture. A swap that waits for the screen has taken this long by itself, so that
// the screen alone sets the pace; where it returns at once, the frame lasts until then.
std::chrono::duration<double> ShortestFrame() {
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(Gpu::Window())), &mode);
    const int rate = mode.refresh_rate > 0 ? mode.refresh_rate : 60;
    constexpr int mostWithoutCard = 75;  // a processor that draws by itself leaves out pictures of a faster screen
    const int step = Gpu::IsSoftware() ? (rate + mostWithoutCard - 1) / mostWithoutCard : 1;
    return std::chrono::duration<double>(double(step) / (rate + 1));  // real rates lie up to one above the whole number
}

// The window counts from the top, the game from below.
Vec2 FromWindow(float x, float y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(Gpu::Window(), &width, &height);
    Vec2 size = Gpu::Size();
    return {x * size.x / float(width), size.y - y * size.y / float(height)};
}

// A letter with Ctrl writes nothing. Some systems tell the key for a keyboard's third signs as Ctrl with Alt.
bool IsCommand(const SDL_Keysym& pressed) { return pressed.mod & KMOD_CTRL && !(pressed.mod & KMOD_ALT); }

// Where the keyboard writes another alphabet, the place of the key counts.
bool IsV(const SDL_Keysym& pressed) {
    return pressed.sym == SDLK_v || (pressed.sym > 'z' && pressed.scancode == SDL_SCANCODE_V);
}

void TellKey(const SDL_Keysym& pressed, bool isDown) {
    static const std::pair<SDL_Keycode, Key> named[] = {
        {SDLK_LEFT, Key::Left},           {SDLK_RIGHT, Key::Right},   {SDLK_UP, Key::Up},
        {SDLK_DOWN, Key::Down},           {SDLK_PAGEUP, Key::PageUp}, {SDLK_PAGEDOWN, Key::PageDown},
        {SDLK_RETURN, Key::Enter},        {SDLK_ESCAPE, Key::Escape}, {SDLK_TAB, Key::Tab},
        {SDLK_BACKSPACE, Key::Backspace}, {SDLK_F11, Key::F11},       {SDLK_F12, Key::F12},
        {SDLK_KP_ENTER, Key::Enter}};
    if (pressed.sym >= ' ' && pressed.sym <= 'z') return Input::TellKey(Key(std::toupper(pressed.sym)), isDown);
    for (auto [code, key] : named)
        if (code == pressed.sym) Input::TellKey(key, isDown);
}

// A terminal that closes ends the game as politely as SIGTERM does, which the window's library hears. Nobody reads any
// more what the game says meanwhile.
void HearTerminalClose() {
    std::signal(SIGPIPE, SIG_IGN);
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // by nohup
}

void SwitchFullScreen() {
    bool isFull = SDL_GetWindowFlags(Gpu::Window()) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_SetWindowFullscreen(Gpu::Window(), isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

// In seconds. It goes on while the computer sleeps, as trainings and works do.
double RealTime() {
    timespec time;
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

}  // namespace

void Application::Start(const Options& options) {
    Gpu::Start(options.mode, options.size, options.title);
    Canvas::SetScreenSize(Gpu::Size());
    Input::Start();
    StartUiInput();
    static bool isHung = false;
    if (!std::exchange(isHung, true)) Frame::At(Frame::Stage::Draw, DrawFrame);
    isQuitting = false;
}

void Application::Run() {
    using Clock = std::chrono::steady_clock;
    HearTerminalClose();
    double last = RealTime();
    while (!isQuitting) {
        TakeWindowEvents();
        const Clock::time_point now = Clock::now();
        const double real = RealTime();
        Frame::Run(real - std::exchange(last, real));
        Show();
        isWatched = true;  // but the very first picture is whole
        std::this_thread::sleep_until(now + std::chrono::duration_cast<Clock::duration>(ShortestFrame()));
    }
    Close();
}

void Application::Show() {
    if (IsWindowHidden()) return;
    Gpu::Present();
    Atlases::LoadAhead();
    if (Gpu::IsSoftware()) Memory::TouchAhead();  // without a card, textures lie there too
}

void Application::RunFrames(int count, double seconds) {
    for (int i = 0; i < count && !isQuitting; ++i) {
        if (Gpu::Window()) TakeWindowEvents();
        Frame::Run(seconds);
    }
}

void Application::TakeWindowEvents() {
    isCommand = false;
    SDL_Event event;
    while (SDL_PollEvent(&event)) Take(event);
}

void Application::Take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            isQuitting = true;
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Canvas::SetScreenSize(Gpu::Size());
            // The finger may let go where nobody sees it, or lies over another place than before.
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED || event.window.event == SDL_WINDOWEVENT_FOCUS_LOST ||
                event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
                Input::TakeBack();
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) onPaused(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) onPaused(false);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) onFocus(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) onFocus(false);
            // Only the last window tells it by itself, and there are some that nobody sees.
            if (event.window.event == SDL_WINDOWEVENT_CLOSE) isQuitting = true;
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;
            Input::TellPointer(FromWindow(float(event.motion.x), float(event.motion.y)));
            if (event.motion.state & SDL_BUTTON_LMASK)
                Input::TellTouch(0, Touch::Phase::Moved, FromWindow(float(event.motion.x), float(event.motion.y)));
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT || event.button.which == SDL_TOUCH_MOUSEID) break;
            Input::TellTouch(0, event.type == SDL_MOUSEBUTTONDOWN ? Touch::Phase::Began : Touch::Phase::Ended,
                             FromWindow(float(event.button.x), float(event.button.y)));
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            Touch::Phase phase = event.type == SDL_FINGERDOWN ? Touch::Phase::Began
                                 : event.type == SDL_FINGERUP ? Touch::Phase::Ended
                                                              : Touch::Phase::Moved;
            Vec2 size = Gpu::Size();
            Input::TellTouch(1 + int(event.tfinger.fingerId), phase,
                             {event.tfinger.x * size.x, (1 - event.tfinger.y) * size.y});
            break;
        }
        case SDL_MOUSEWHEEL: {
            // A touchpad also rolls sideways. Each list lies in one direction, and follows either.
            const float right = event.wheel.preciseX, up = event.wheel.preciseY;
            Input::TellWheel(std::abs(right) > std::abs(up) ? -right : up);
            break;
        }
        case SDL_TEXTINPUT:
            if (!isCommand) Input::TellTyped(event.text.text);
            break;
        case SDL_KEYDOWN: {
            const SDL_Keysym& key = event.key.keysym;
            bool isSwitch = key.sym == SDLK_F11 || (key.sym == SDLK_RETURN && key.mod & KMOD_ALT);
            if (isSwitch && !event.key.repeat) SwitchFullScreen();
            isCommand = IsCommand(key);
            if (isCommand && IsV(key)) Input::TellTyped(Clipboard());
            TellKey(key, true);
            break;
        }
        case SDL_KEYUP:
            TellKey(event.key.keysym, false);
            break;
    }
}

void Application::SetIcon(Image picture) {
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(picture.pixels.data(), picture.width, picture.height, 32,
                                                           4 * picture.width, SDL_PIXELFORMAT_RGBA32);
    if (Gpu::Window() && icon) SDL_SetWindowIcon(Gpu::Window(), icon);
    SDL_FreeSurface(icon);
}

void Application::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

void Application::OpenPage(const std::string& address) {
    // Other addresses open files and start programs.
    if (!address.starts_with("https://") && !address.starts_with("http://"))
        return Log::Warning("This is no page of the web: " + address);
    if (SDL_OpenURL(address.c_str()) != 0) Log::Warning("No browser opens " + address);
}

std::string Application::Clipboard() {
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

// Leaving counts as going away first: what is saved then must be saved before the scene ends.
void Application::Close() {
    onFocus(false);
    onPaused(true);
    onQuit();
    Web::Finish(graceSeconds);
    Frame::Reset();
    Gpu::Stop();
}
