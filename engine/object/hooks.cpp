#include "engine/object/hooks.h"

#include <algorithm>

#include "engine/object/component.h"

Hooks::List Hooks::frame, Hooks::physicsStep;
std::map<int, Hooks::List> Hooks::lateFrame;
std::vector<Component*> Hooks::newcomers;

void Hooks::Enlist(Component& component) {
    if (!component.isStarted) newcomers.push_back(&component);
    const ComponentType& type = *component.type;
    if (type.hasFrame) Enter(frame, component, &Component::framePlace);
    if (type.hasPhysicsStep) Enter(physicsStep, component, &Component::physicsStepPlace);
    if (type.hasLateFrame) Enter(lateFrame[type.lateFrameOrder], component, &Component::lateFramePlace);
}

void Hooks::Dismiss(Component& component) {
    if (!component.isStarted) {  // then it came a moment ago, and is one of the last
        auto place = std::find(newcomers.rbegin(), newcomers.rend(), &component);
        if (place != newcomers.rend()) *place = nullptr;
    }
    const ComponentType& type = *component.type;
    if (type.hasFrame) Leave(frame, component, &Component::framePlace);
    if (type.hasPhysicsStep) Leave(physicsStep, component, &Component::physicsStepPlace);
    if (type.hasLateFrame) Leave(lateFrame[type.lateFrameOrder], component, &Component::lateFramePlace);
}

void Hooks::Enter(List& list, Component& component, int Component::*place) {
    component.*place = int(list.size());
    list.push_back(&component);
}

void Hooks::Leave(List& list, Component& component, int Component::*place) {
    list[component.*place] = nullptr;
    component.*place = -1;
}

// Those who enter meanwhile have their turn in the next frame. Gaps are closed afterwards.
template <class Call>
void Hooks::CallAll(List& list, int Component::*place, Call call) {
    size_t count = list.size();
    for (size_t i = 0; i < count; ++i)
        if (Component* component = list[i]; component && component->isStarted) component->CallHook(call);

    size_t kept = 0;
    for (Component* component : list) {
        if (!component) continue;
        component->*place = int(kept);
        list[kept++] = component;
    }
    list.resize(kept);
}

void Hooks::CallStarted() {
    for (size_t i = 0; i < newcomers.size(); ++i) {
        Component* component = newcomers[i];
        if (!component) continue;
        newcomers[i] = nullptr;
        component->isStarted = true;
        component->CallHook(&Component::OnStarted);
    }
    newcomers.clear();
}

void Hooks::CallPhysicsStep() { CallAll(physicsStep, &Component::physicsStepPlace, &Component::OnPhysicsStep); }
void Hooks::CallFrame() { CallAll(frame, &Component::framePlace, &Component::OnFrame); }
void Hooks::CallLateFrame() {
    for (auto& [order, list] : lateFrame) CallAll(list, &Component::lateFramePlace, &Component::OnLateFrame);
}
