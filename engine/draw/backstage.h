#pragma once
#include <functional>
#include <future>

// Threads that work for the graphics processor while frames are shown: what takes long there holds no frame. Textures
// are the same on both sides. Programs are not: they keep the values that were last drawn with.
class Backstage {
public:
    // Is begun there after all that was asked for before. Where the driver lets nobody else in, it is done at once.
    static std::future<void> Do(std::function<void()> work);
    // How many works are not done yet.
    static int Waiting();
    // Whether this very thread is one of them.
    static bool IsHere();

    // Before the graphics processor leaves. What wasn't begun is forgotten.
    static void Close();
};

// Whether it is done, or forgotten, or was never asked for.
inline bool IsDone(const std::future<void>& work) {
    return !work.valid() || work.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}
