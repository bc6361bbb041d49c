#include "engine/draw/drawing_turn.h"

#include <atomic>

#include "engine/draw/gpu.h"

namespace {

// In the order in which they come: whoever draws strip after strip would else leave no gap for a frame.
class Queue {
public:
    void Enter() {
        const unsigned number = next++;
        for (unsigned now = served; now != number; now = served) served.wait(now);
    }
    void Leave() {
        ++served;
        served.notify_all();
    }

private:
    std::atomic<unsigned> next = 0, served = 0;
};

Queue queue;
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
