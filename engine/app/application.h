#pragma once
#include <string>

#include "engine/draw/gpu.h"
#include "engine/object/event.h"

union SDL_Event;

// The game as a program on this computer: its window, its life, its end.
class Application {
public:
    struct Options {
        Gpu::Mode mode = Gpu::Mode::Window;
        Vec2 size;  // none: 1600 x 800, or what a smaller desktop has room for
        const char* title = "";
    };
    static void Start(const Options& options);

    // Plays frames as time passes, at the pace of the screen, until the player leaves.
    static void Run();
    // Plays this many frames of a fixed length as fast as it can, for pictures and tests.
    static void RunFrames(int count, double seconds = 1 / 60.);
    // Brings the last one on to the screen, and prepares what the next may need.
    static void Show();
    // One thing that the player or the desktop has done to the window.
    static void Take(const SDL_Event& event);
    // Off: the game plays on without its pictures, which take most of the time.
    static inline bool isDrawing = true;
    // On while frames follow each other for somebody's eyes: what is still missing in one, the next may bring.
    static inline bool isWatched = false;

    // The picture by which the player finds the window among others.
    static void SetIcon(Image picture);
    // The text that all programs of this computer share.
    static void SetClipboard(const std::string& text);
    static std::string Clipboard();
    // In the player's browser.
    static void OpenPage(const std::string& address);

    static void Quit() { isQuitting = true; }
    // Says goodbye to all that runs, and ends it. Run does so by itself.
    static void Close();

    // Away: minimised. Without focus the game goes on.
    static inline Event<bool> onPaused;
    static inline Event<bool> onFocus;
    // The last moment at which the game can save. Requests to the web that are on their way
    // then get a few seconds more.
    static inline Event<> onQuit;

private:
    static void TakeWindowEvents();

    static inline bool isQuitting = false;
    static inline bool isCommand = false;  // the last key was held with Ctrl, and its letter writes nothing
};
