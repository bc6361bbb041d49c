#pragma once
#include <algorithm>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

#include "engine/object/component.h"

namespace tasks {

struct Waiter {
    std::coroutine_handle<> code;
    std::weak_ptr<Strand> strand;
};

// What a task leaves behind for whoever awaits it, now or later.
struct Outcome {
    bool isDone = false, wasSeen = false;
    std::exception_ptr failure;
    std::vector<Waiter*> waiting;

    ~Outcome() { LogUnseenFailure(); }
    void Finish();
    void LogUnseenFailure();
};

template <class T>
struct OutcomeOf : Outcome {
    std::optional<T> value;
};
template <>
struct OutcomeOf<void> : Outcome {};

std::shared_ptr<Strand> Begin(std::coroutine_handle<> frame, Component* owner);

template <class T>
struct Promise;

template <class T>
struct PromiseBase : StrandPromise {
    std::shared_ptr<OutcomeOf<T>> outcome = std::make_shared<OutcomeOf<T>>();
    Component* owner = nullptr;

    // Runs the task inside the call that makes it, up to its first pause.
    struct RunAtOnce {
        bool await_ready() noexcept { return false; }
        void await_suspend(std::coroutine_handle<Promise<T>> frame) noexcept {
            auto strand = Begin(frame, frame.promise().owner);
            frame.promise().strand = strand;
            strand->Continue(frame);
        }
        void await_resume() noexcept {}
    };
    struct TellWaiting {
        bool await_ready() noexcept { return false; }
        void await_suspend(std::coroutine_handle<Promise<T>> frame) noexcept {
            auto outcome = frame.promise().outcome;
            outcome->Finish();
        }
        void await_resume() noexcept {}
    };

    ~PromiseBase() {
        if (outcome->isDone) return;
        outcome->failure = std::make_exception_ptr(TaskEnded());
        outcome->Finish();
    }
    RunAtOnce initial_suspend() noexcept { return {}; }
    TellWaiting final_suspend() noexcept { return {}; }
    void unhandled_exception() { outcome->failure = std::current_exception(); }
};

}  // namespace tasks

// Work that takes time and gives a result. It runs at once up to its first pause, goes on
// while its object is hidden, and whoever awaits it continues in the moment it is complete:
//
//     Task<bool> CloudStorage::Save(std::string text);
//     bool saved = co_await Save(text);
//
// Name a record before you hand it over in a co_await: `co_await Send({.url = url})` makes
// this compiler free the same text twice.
//
// A task that is a component's method, or whose first parameter is a component, belongs to
// that component and ends with its destruction. Nobody has to await a task; the exception
// of one that nobody awaits goes to the log.
template <class T = void>
class Task {
public:
    using promise_type = tasks::Promise<T>;

    bool IsDone() const { return outcome->isDone; }

    class Awaiter : public tasks::Waiter {
    public:
        explicit Awaiter(std::shared_ptr<tasks::OutcomeOf<T>> outcome) : outcome(std::move(outcome)) {}
        Awaiter(const Awaiter&) = delete;
        ~Awaiter() { std::erase(outcome->waiting, static_cast<tasks::Waiter*>(this)); }

        bool await_ready() const { return outcome->isDone; }
        template <class Promise>
        void await_suspend(std::coroutine_handle<Promise> waitingCode) {
            code = waitingCode;
            strand = waitingCode.promise().strand;
            outcome->waiting.push_back(this);
        }
        T await_resume() {
            outcome->wasSeen = true;
            if (outcome->failure) std::rethrow_exception(outcome->failure);
            if constexpr (std::is_copy_constructible_v<T>)
                return *outcome->value;
            else if constexpr (!std::is_void_v<T>)
                return std::move(*outcome->value);
        }

    private:
        std::shared_ptr<tasks::OutcomeOf<T>> outcome;
    };
    Awaiter operator co_await() const { return Awaiter(outcome); }

private:
    friend promise_type;
    explicit Task(std::shared_ptr<tasks::OutcomeOf<T>> outcome) : outcome(std::move(outcome)) {}
    std::shared_ptr<tasks::OutcomeOf<T>> outcome;
};

// Awaits all of them; they run side by side.
template <class T>
Task<> All(std::vector<Task<T>> several) {
    for (auto& task : several) co_await task;
}

namespace tasks {

template <class T>
struct PromiseWithOwner : PromiseBase<T> {
    PromiseWithOwner() = default;
    template <class Owner, class... Parameters>
        requires std::convertible_to<Owner*, const Component*>
    PromiseWithOwner(Owner& owner, Parameters&...) {
        this->owner = const_cast<std::remove_const_t<Owner>*>(&owner);
    }
    template <class... Parameters>
    PromiseWithOwner(Parameters&...) {}
};

template <class T>
struct Promise : PromiseWithOwner<T> {
    using PromiseWithOwner<T>::PromiseWithOwner;
    Task<T> get_return_object() { return Task<T>(this->outcome); }
    template <class Value>
    void return_value(Value&& value) {
        this->outcome->value.emplace(std::forward<Value>(value));
    }
};
template <>
struct Promise<void> : PromiseWithOwner<void> {
    using PromiseWithOwner<void>::PromiseWithOwner;
    Task<void> get_return_object();
    void return_void() {}
};

}  // namespace tasks

inline Task<void> tasks::Promise<void>::get_return_object() { return Task<void>(outcome); }
