#include "engine/object/waits.h"

#include <array>
#include <vector>

namespace {

std::vector<Wait*>& WaitingFor(Moment moment) {
    static std::array<std::vector<Wait*>, 3>& lists = *new std::array<std::vector<Wait*>, 3>;
    return lists[size_t(moment)];
}

}  // namespace

Wait::~Wait() {
    if (place >= 0) WaitingFor(moment)[place] = nullptr;
}

void Wait::Begin() {
    auto& waiting = WaitingFor(moment);
    place = int(waiting.size());
    waiting.push_back(this);
}

bool Wait::IsOverOrFailed() {
    try {
        return IsOver();
    } catch (...) {
        failure = std::current_exception();
        return true;
    }
}

void Wait::ContinueAll(Moment moment) {
    auto& waiting = WaitingFor(moment);
    size_t count = waiting.size();
    for (size_t i = 0; i < count; ++i) {
        Wait* wait = waiting[i];
        if (!wait || !wait->IsOverOrFailed() || waiting[i] != wait) continue;
        waiting[i] = nullptr;
        wait->place = -1;
        if (auto strand = wait->strand.lock()) strand->Continue(wait->code);
    }
    size_t kept = 0;
    for (Wait* wait : waiting) {
        if (!wait) continue;
        wait->place = int(kept);
        waiting[kept++] = wait;
    }
    waiting.resize(kept);
}
