#include "engine/draw/gpu.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/base/memory.h"
#include "engine/draw/backstage.h"

namespace {

constexpr Vec2 usualSize{1600, 800};
SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
int session = 0;
bool isSoftware = false;  // asked for many times in a frame

[[noreturn]] void Fail(const char* what) { throw std::runtime_error(std::string(what) + ": " + SDL_GetError()); }

bool IsSoftwareHere() {
    const std::string name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos;
}

bool Open(Vec2 size, const char* title, int samples, Uint32 moreFlags = 0) {
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | moreFlags;
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size.x), int(size.y), flags);
    context = window ? SDL_GL_CreateContext(window) : nullptr;
    isSoftware = context && IsSoftwareHere();
    if (context) return true;
    if (window) SDL_DestroyWindow(window);
    window = nullptr;
    return false;
}

void Close() {
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
}

// How much of the usual window the desktop has room for: beyond its edge, or below a panel, nobody could click.
float ShareWithRoom() {
    constexpr float around = 100;  // the title, and panels, of which not every desktop tells
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return 1;
    return std::min({1.0f, float(room.w) / usualSize.x, (float(room.h) - around) / usualSize.y});
}

// The window's library ends the process by itself when the screen is gone, in the middle of a frame and on whatever
// thread. Others wait for that screen then and never end, and half a frame must not be saved: the last whole one is.
void EndAtOnce() {
    if (context) std::_Exit(EXIT_FAILURE);
}

// A window that nobody sees tells it.
bool WouldBeSoftware() {
    const bool wouldBe = Open({16, 16}, "", 0, SDL_WINDOW_HIDDEN) && isSoftware;
    Close();
    return wouldBe;
}

}  // namespace

void Gpu::Start(Mode mode, Vec2 size, const char* title) {
    if (mode == Mode::None || window) return;
    Memory::Keep();
    if (mode == Mode::Offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (!SDL_WasInit(SDL_INIT_VIDEO)) {
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("No screen");
        // Held until the process ends: loading the driver takes longer than all the rest.
        SDL_GL_LoadLibrary(nullptr);
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const float share = mode == Mode::Window && size == Vec2::Zero() ? ShareWithRoom() : 1;
    if (size == Vec2::Zero()) size = usualSize * share;
    // Smooth edges if the machine has them, and the game all the same if not. A processor would pay for every sample.
    const bool isSmooth = !WouldBeSoftware() && Open(size, title, 4);
    if (!isSmooth && !Open(size, title, 0)) Fail("No OpenGL ES 3");
    if (share < 1) SDL_MaximizeWindow(window);  // the desktop knows best what room there is
    ++session;
    SDL_GL_SetSwapInterval(mode == Mode::Window ? 1 : 0);
    static bool isWatching = false;
    if (!std::exchange(isWatching, true)) std::atexit(EndAtOnce);
}

void Gpu::Stop() {
    Backstage::Close();
    Close();
}

bool Gpu::IsThere() { return context; }

bool Gpu::IsSoftware() { return context && isSoftware; }

int Gpu::Session() { return session; }
SDL_Window* Gpu::Window() { return window; }

Vec2 Gpu::Size() {
    int width = int(usualSize.x), height = int(usualSize.y);
    if (window) SDL_GL_GetDrawableSize(window, &width, &height);
    return {float(width), float(height)};
}

void Gpu::Present() {
    if (window) SDL_GL_SwapWindow(window);
}

Image Gpu::Capture() {
    Vec2 size = Size();
    Image upsideDown(int(size.x), int(size.y)), image = upsideDown;
    if (!context) return image;
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.pixels.data());
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            Color32 c = upsideDown.At(x, image.height - 1 - y);
            image.At(x, y) = {c.r, c.g, c.b, 255};
        }
    return image;
}
