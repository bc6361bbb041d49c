#include "engine/object/routine.h"

#include "engine/base/log.h"

std::coroutine_handle<> Routine::GoOnWithWaiting::await_suspend(Handle ended) noexcept {
    std::coroutine_handle<> waiting = ended.promise().waiting;
    return waiting ? waiting : std::noop_coroutine();
}

void Routine::Awaiter::await_resume() {
    if (awaited.promise().failure) std::rethrow_exception(awaited.promise().failure);
}

void Routine::promise_type::unhandled_exception() {
    if (waiting) {
        failure = std::current_exception();
        return;
    }
    try {
        throw;
    } catch (const TaskEnded&) {
        // What it waited for will never come.
    } catch (...) {
        Log::Guard("Routine", [] { throw; });
    }
}
