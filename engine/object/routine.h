#pragma once
#include <exception>
#include <utility>

#include "engine/object/life.h"
#include "engine/object/strand.h"

// A stretch of behaviour that takes time, written from top to bottom:
//
//     Routine Mill::BurnDown() {
//         SetFire();
//         co_await Seconds(1.5f);
//         explosion->Play();
//     }
//
// A component starts it with `Start(BurnDown())`: it runs at once up to its first pause,
// and ends with its object's activity. Another routine can await it: `co_await BurnDown()`.
// Pass parameters by value, and never make a capturing lambda a routine: both would be gone
// after the first pause.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : frame(std::exchange(other.frame, nullptr)) {}
    ~Routine() {
        if (frame) frame.destroy();
    }

    // Hands the frame over to the strand that will run it.
    Handle Release() { return std::exchange(frame, nullptr); }

    struct GoOnWithWaiting {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) noexcept;
        void await_resume() noexcept {}
    };
    struct Awaiter {
        Handle awaited;
        bool await_ready() { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> waiting);
        void await_resume();
    };
    Awaiter operator co_await() && { return {frame}; }

private:
    explicit Routine(Handle frame) : frame(frame) {}
    Handle frame;
};

struct Routine::promise_type : StrandPromise {
    std::coroutine_handle<> waiting = nullptr;
    std::exception_ptr failure;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    GoOnWithWaiting final_suspend() noexcept { return {}; }
    void return_void() {}
    // Whoever awaits this gets the exception; without anybody it ends in the log.
    void unhandled_exception();
};

template <class Promise>
std::coroutine_handle<> Routine::Awaiter::await_suspend(std::coroutine_handle<Promise> waiting) {
    awaited.promise().strand = waiting.promise().strand;
    awaited.promise().waiting = waiting;
    return awaited;
}

// A started routine, to stop it or to ask whether it still runs. A copied object has none:
// it did not start any.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::weak_ptr<Strand> strand) : strand(std::move(strand)) {}
    RoutineHandle(const RoutineHandle& other) { *this = other; }
    RoutineHandle& operator=(const RoutineHandle& other) {
        if (Copies::InProgress())
            strand.reset();
        else
            strand = other.strand;
        return *this;
    }

    bool IsRunning() const {
        auto running = strand.lock();
        return running && !running->IsOver();
    }
    void Stop() {
        if (auto running = strand.lock()) running->End();
        strand.reset();
    }

private:
    std::weak_ptr<Strand> strand;
};
