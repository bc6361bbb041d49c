#include "engine/draw/drawing_turn.h"

#include <mutex>

#include "engine/draw/gpu.h"

namespace {

std::mutex turn;
thread_local int held = 0;  // by this thread: one within another

}  // namespace

DrawingTurn::DrawingTurn() : isNeeded(Gpu::IsSoftware()) {
    if (isNeeded && held++ == 0) turn.lock();
}

DrawingTurn::~DrawingTurn() {
    if (isNeeded && --held == 0) turn.unlock();
}

void DrawingTurn::LetPass(const std::future<void>& work) {
    if (held > 0) turn.unlock();
    work.wait();
    if (held > 0) turn.lock();
}
