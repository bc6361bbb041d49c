#pragma once
#include <deque>

#include "engine/base/log.h"
#include "engine/object/component.h"

// Runs routines strictly one after another: what comes up at the end of a battle.
class TaskQueue : public Component {
public:
    TaskQueue() = default;
    // A copy has nothing to do yet.
    TaskQueue(const TaskQueue& original) : Component(original) {}

    void EnqueueTask(Routine routine) {
        taskQueue.push_back(std::move(routine));
        if (!IsBusy()) executor = Start(Execute());
    }
    bool IsBusy() const { return executor.IsRunning(); }

private:
    Routine Execute() {
        while (!taskQueue.empty()) {
            Routine next = std::move(taskQueue.front());
            taskQueue.pop_front();
            // One that fails must not keep the others from their turn.
            try {
                co_await std::move(next);
            } catch (const std::exception& error) {
                Log::Error(std::string("A task of the queue failed: ") + error.what());
            }
        }
    }

    std::deque<Routine> taskQueue;
    RoutineHandle executor;
};
