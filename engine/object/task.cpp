#include "engine/object/task.h"

#include "engine/base/log.h"

namespace tasks {

void Outcome::Finish() {
    isDone = true;
    while (!waiting.empty()) {
        Waiter* next = waiting.front();
        waiting.erase(waiting.begin());
        if (auto strand = next->strand.lock()) strand->Continue(next->code);
    }
}

void Outcome::LogUnseenFailure() {
    if (!failure || wasSeen) return;
    try {
        std::rethrow_exception(failure);
    } catch (const TaskEnded&) {
        // Its owner is gone, and nobody asked for the result.
    } catch (...) {
        Log::Guard("Task", [] { throw; });
    }
}

std::shared_ptr<Strand> Begin(std::coroutine_handle<> frame, Component* owner) {
    auto strand = std::make_shared<Strand>(frame, false);
    if (owner)
        owner->Keep(strand);
    else
        KeepUntilOver(strand);
    return strand;
}

}  // namespace tasks
