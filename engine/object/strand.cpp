#include "engine/object/strand.h"

#include <utility>
#include <vector>

void Strand::Continue(std::coroutine_handle<> at) {
    if (over) return;
    auto keep = shared_from_this();
    ++running;
    at.resume();
    --running;
    if (outermost && outermost.done()) over = true;
    if (over) DestroyFrames();
}

void Strand::End() {
    over = true;
    DestroyFrames();
}

void Strand::DestroyFrames() {
    if (running > 0) return;
    if (auto frames = std::exchange(outermost, nullptr)) frames.destroy();
}

void KeepUntilOver(std::shared_ptr<Strand> strand) {
    static auto& kept = *new std::vector<std::shared_ptr<Strand>>;
    std::erase_if(kept, [](const auto& old) { return old->IsOver(); });
    kept.push_back(std::move(strand));
}
