#pragma once
#include <map>
#include <vector>

class Component;

// Who must be called when a frame runs: only components that have the hook stand here,
// and only while they act.
class Hooks {
public:
    static void Enlist(Component& component);
    static void Dismiss(Component& component);

    static void CallStarted();
    static void CallPhysicsStep();
    static void CallFrame();
    static void CallLateFrame();

private:
    using List = std::vector<Component*>;

    static void Enter(List& list, Component& component, int Component::*place);
    static void Leave(List& list, Component& component, int Component::*place);
    template <class Call>
    static void CallAll(List& list, int Component::*place, Call call);

    static List frame, physicsStep;
    static std::map<int, List> lateFrame;  // by the order that the classes declare
    static std::vector<Component*> newcomers;
};
