#include "engine/object/component.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "engine/object/hooks.h"
#include "engine/object/task.h"
#include "engine/object/waits.h"

std::vector<ComponentType*>& ComponentType::All() {
    static auto& all = *new std::vector<ComponentType*>;
    return all;
}

void ComponentType::Join(Component& component) {
    component.livingPlace = int(living.size());
    living.push_back(&component);
}

void ComponentType::Leave(Component& component) {
    if (component.livingPlace < 0) return;
    living[component.livingPlace] = nullptr;
    component.livingPlace = -1;
    if (++gaps <= living.size() / 2) return;
    std::erase(living, nullptr);
    gaps = 0;
    for (size_t i = 0; i < living.size(); ++i) living[i]->livingPlace = int(i);
}

Transform& Component::Place() const { return object->transform; }

void Component::SetEnabled(bool enabled) {
    isEnabled = enabled;
    if (enabled && object->IsActiveInHierarchy())
        WakeAndEnable();
    else if (!enabled)
        Disable();
}

void Component::WakeAndEnable() {
    if (!isWoken) {
        isWoken = true;
        CallHook(&Component::OnWoken);
    }
    // The hook may have switched anything off again.
    if (!isEnabled || isActing || !object || !object->IsActiveInHierarchy()) return;
    isActing = true;
    Hooks::Enlist(*this);
    CallHook(&Component::OnEnabled);
}

void Component::Disable() {
    if (!isActing) return;
    isActing = false;
    Hooks::Dismiss(*this);
    CallHook(&Component::OnDisabled);
}

void Component::TellFailedHook() const {
    Log::Guard(TypeName(type->info) + " of " + (object ? object->name : "a destroyed object"), [] { throw; });
}

void Component::TellDestroyed() {
    EndRoutines(true);
    if (!isWoken) return;
    isWoken = false;
    CallHook(&Component::OnDestroyed);
}

RoutineHandle Component::Start(Routine routine) {
    if (!object || !object->IsActiveInHierarchy()) {
        Log::Error("A routine can't start on an inactive object: " + (object ? object->name : "destroyed"));
        return {};
    }
    Routine::Handle frame = routine.Release();
    auto strand = std::make_shared<Strand>(frame, true);
    frame.promise().strand = strand;
    Keep(strand);
    strand->Continue(frame);
    return RoutineHandle(strand);
}

void Component::Keep(std::shared_ptr<Strand> strand) {
    std::erase_if(strands, [](const auto& old) { return old->IsOver(); });
    strands.push_back(std::move(strand));
}

void Component::StopAllRoutines() { EndRoutines(false); }

// Ending a strand runs the destructors of its locals, and these may start or end others.
void Component::EndRoutines(bool tasksToo) {
    auto ending = strands;
    for (auto& strand : ending)
        if (tasksToo || strand->EndsWhenHidden()) strand->End();
}

namespace {

template <class Pause>
Task<> CallAfter(Component&, double seconds, std::function<void()> call) {
    co_await Pause(seconds);
    call();
}

}  // namespace

RoutineHandle Component::After(double seconds, std::function<void()> call) {
    CallAfter<Seconds>(*this, seconds, std::move(call));
    return RoutineHandle(strands.back());
}

RoutineHandle Component::AfterReal(double seconds, std::function<void()> call) {
    CallAfter<RealSeconds>(*this, seconds, std::move(call));
    return RoutineHandle(strands.back());
}
