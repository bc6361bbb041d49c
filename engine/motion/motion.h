#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/ref.h"

enum class Loop {
    Restart,       // jumps back to where it began
    ThereAndBack,  // every second round runs backwards
    Incremental,   // goes on from where the last round ended; a sequence restarts
};
constexpr int Forever = -1;

// What runs behind a Tween: something that can be brought to any point of its time. It is
// either one value on its way, or a sequence of such motions.
class Motion {
public:
    virtual ~Motion() = default;

    std::vector<Ref<const Referable>> owners;  // it ends with the first of them
    std::string name;
    double delay = 0;     // before the first round
    double duration = 0;  // of one round
    int rounds = 1;
    Loop loop = Loop::Restart;
    std::function<float(float)> ease;
    bool isInRealTime = false;
    std::function<void()> onUpdate, onComplete;

    double Length() const;
    double Now() const { return now; }
    bool HasBegun() const { return hasBegun; }
    // Stopped, ended, or without one of its owners.
    bool IsOver() const;

    void GoTo(double time);
    // Back to the state before its start, for the next round of a sequence around it.
    void Rewind();
    void Complete();
    virtual void Stop() { isStopped = true; }
    // Calls `visit` for this and for all motions in it.
    virtual void Visit(const std::function<void(Motion&)>& visit) { visit(*this); }

protected:
    struct Place {
        int round;
        double time;  // within the round, already mirrored on the way back
    };
    Place PlaceAt(double time) const;

    virtual void Begin() {}
    virtual void Move(double from, double to) = 0;
    virtual void MoveToStart() = 0;

private:
    double now = 0;
    bool hasBegun = false, isComplete = false, isStopped = false;
};

// One value on its way. `begin` is called when the way begins, reads where that is, and
// gives the function that shows a share of the way.
class ValueMotion final : public Motion {
public:
    using Show = std::function<void(float share)>;
    std::function<Show()> begin;

private:
    void Begin() override { show = begin(); }
    void Move(double from, double to) override;
    void MoveToStart() override { show(0); }

    Show show;
};

// Motions and calls, each at its time.
class SequenceMotion final : public Motion {
public:
    void Add(double time, std::shared_ptr<Motion> motion);
    void Add(double time, std::function<void()> call);

    void Stop() override;
    void Visit(const std::function<void(Motion&)>& visit) override;

private:
    struct Item {
        double start, end;
        std::shared_ptr<Motion> motion;  // or else
        std::function<void()> call;
    };

    void Insert(Item item);
    void Move(double from, double to) override;
    void MoveToStart() override;
    void PlayForwards(double to);
    void PlayBackwards(double to);
    void PlayItem(Item& item, double time);

    static constexpr double BeforeStart = -1;  // a call at 0 still lies ahead
    std::vector<Item> items;                   // by their start
    double played = BeforeStart;               // how far this round has come
};
