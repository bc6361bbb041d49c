#pragma once
#include <exception>
#include <functional>

#include "engine/object/strand.h"
#include "engine/object/time.h"

// The pauses of routines and tasks:
//
//     co_await NextFrame();
//     co_await Seconds(1.5f);
//     co_await Until([=] { return castle->IsReady(); });
//
// Each is looked at once a frame, in the order in which they began.

// The moments of a frame at which waiting code goes on.
enum class Moment { Frame, PhysicsStep, EndOfFrame };

class Wait {
public:
    explicit Wait(Moment moment) : moment(moment) {}
    Wait(const Wait&) = delete;
    virtual ~Wait();

    virtual bool await_ready() { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> waitingCode) {
        code = waitingCode;
        strand = waitingCode.promise().strand;
        Begin();
    }
    void await_resume() const {
        if (failure) std::rethrow_exception(failure);
    }

    // Goes on with all whose time has come; those who begin to wait meanwhile come next time.
    static void ContinueAll(Moment moment);

protected:
    virtual bool IsOver() = 0;

private:
    void Begin();
    bool IsOverOrFailed();

    Moment moment;
    int place = -1;
    std::coroutine_handle<> code;
    std::weak_ptr<Strand> strand;
    std::exception_ptr failure;
};

class NextFrame : public Wait {
public:
    NextFrame() : Wait(Moment::Frame) {}

protected:
    bool IsOver() override { return Time::Frame() > began; }

private:
    long began = Time::Frame();
};

class EndOfFrame : public Wait {
public:
    EndOfFrame() : Wait(Moment::EndOfFrame) {}

protected:
    bool IsOver() override { return true; }
};

class NextPhysicsStep : public Wait {
public:
    NextPhysicsStep() : Wait(Moment::PhysicsStep) {}

protected:
    bool IsOver() override { return true; }
};

// Seconds of game time; at least until the next frame.
class Seconds : public Wait {
public:
    explicit Seconds(double seconds) : Wait(Moment::Frame), end(Time::Now() + seconds) {}

protected:
    bool IsOver() override { return Time::Frame() > began && Time::Now() >= end - 1e-6; }

private:
    long began = Time::Frame();
    double end;
};

// Seconds of unscaled time: these pass while the game stands still.
class RealSeconds : public Wait {
public:
    explicit RealSeconds(double seconds) : Wait(Moment::Frame), end(Time::UnscaledNow() + seconds) {}

protected:
    bool IsOver() override { return Time::Frame() > began && Time::UnscaledNow() >= end - 1e-6; }

private:
    long began = Time::Frame();
    double end;
};

// Goes on at once if the condition holds already.
class Until : public Wait {
public:
    explicit Until(std::function<bool()> condition) : Wait(Moment::Frame), condition(std::move(condition)) {}
    bool await_ready() override { return condition(); }

protected:
    bool IsOver() override { return condition(); }

private:
    std::function<bool()> condition;
};
