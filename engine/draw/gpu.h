#pragma once
#include "engine/draw/image.h"
#include "engine/math/vector.h"

struct SDL_Window;

// The graphics processor, or what stands in for it. Without one, everything that is drawn
// with still holds its values, and nothing is drawn: tests and simulated battles run so.
class Gpu {
public:
    enum class Mode {
        None,
        Offscreen,  // real pictures without a screen
        Window
    };
    // Without a size the window has the usual one, and fills a desktop that has no room for it.
    static void Start(Mode mode, Vec2 size, const char* title = "");
    // Comes before the process ends; else that is an accident, and nothing is taken apart any more.
    static void Stop();

    static bool IsThere();
    // The main processor draws, for want of a graphics processor: every pixel counts.
    static bool IsSoftware();
    // Counts the starts. What was made for another one is gone.
    static int Session();
    static SDL_Window* Window();
    // Of the window's picture, in pixels.
    static Vec2 Size();

    // Shows the finished frame.
    static void Present();
    // The picture as it is now.
    static Image Capture();
};
