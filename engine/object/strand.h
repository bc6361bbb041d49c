#pragma once
#include <coroutine>
#include <memory>
#include <stdexcept>

// One line of execution that can pause: a routine or a task, with all that it awaits in
// turn. Ending it destroys its frames, and with them everything their locals hold. What
// is just running goes on to its next pause and ends there.
class Strand : public std::enable_shared_from_this<Strand> {
public:
    Strand(std::coroutine_handle<> outermost, bool endsWhenHidden)
        : outermost(outermost), endsWhenHidden(endsWhenHidden) {}
    Strand(const Strand&) = delete;
    ~Strand() { End(); }

    void Continue(std::coroutine_handle<> at);
    void End();
    bool IsOver() const { return over; }
    // Routines stop when their object is deactivated, tasks do not.
    bool EndsWhenHidden() const { return endsWhenHidden; }

private:
    void DestroyFrames();

    std::coroutine_handle<> outermost;
    int running = 0;
    bool over = false;
    bool endsWhenHidden;
};

// What every coroutine of ours carries.
struct StrandPromise {
    std::weak_ptr<Strand> strand;
};

// A strand that no component owns lives on until it is over.
void KeepUntilOver(std::shared_ptr<Strand> strand);

// Thrown into code that awaits a task whose owner was destroyed meanwhile. It needs no
// catching: it ends the waiting code quietly.
struct TaskEnded : std::runtime_error {
    TaskEnded() : std::runtime_error("The awaited task ended with its owner") {}
};
