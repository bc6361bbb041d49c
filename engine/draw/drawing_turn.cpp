#include "engine/draw/drawing_turn.h"

#include <condition_variable>
#include <mutex>

#include "engine/draw/backstage.h"
#include "engine/draw/gpu.h"

namespace {

// A frame goes first: it waits for one speck or strip at most, however many want to draw theirs.
class Queue {
public:
    void Enter() {
        const bool isFrame = !Backstage::IsHere();
        std::unique_lock lock(door);
        isFrameWaiting |= isFrame;
        news.wait(lock, [&] { return !isTaken && (isFrame || !isFrameWaiting); });
        isFrameWaiting &= !isFrame;
        isTaken = true;
    }
    void Leave() {
        {
            std::lock_guard lock(door);
            isTaken = false;
        }
        news.notify_all();
    }

private:
    std::mutex door;
    std::condition_variable news;
    bool isTaken = false, isFrameWaiting = false;
};

Queue& queue = *new Queue;  // until the process ends: who waits may outlive all else
thread_local int held = 0;  // by this thread: one within another

}  // namespace

DrawingTurn::DrawingTurn() : isNeeded(Gpu::IsSoftware()) {
    if (isNeeded && held++ == 0) queue.Enter();
}

DrawingTurn::~DrawingTurn() {
    if (isNeeded && --held == 0) queue.Leave();
}

void DrawingTurn::LetPass(const std::future<void>& work) {
    if (held > 0) queue.Leave();
    work.wait();
    if (held > 0) queue.Enter();
}
